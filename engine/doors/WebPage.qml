import QtQuick
import QtWebEngine

// Somebody else's page, for web_page.h. Whatever it asks of the machine is refused.
WebEngineView {
    id: page
    property url address
    property var door  // null once it is closed

    function run(script, number) {
        runJavaScript("try { " + script + "\n} catch (refusal) { ({refusal: String(refusal)}) }",
                      said => page.door?.answer(number, String(said ?? ""), said?.refusal ?? ""));
    }
    function refuse(request) {
        request.accepted = true;
        request.dialogReject();
    }

    profile: WebEngineProfile { offTheRecord: true }
    backgroundColor: "transparent"
    settings.errorPageEnabled: false
    settings.playbackRequiresUserGesture: false
    settings.unknownUrlSchemePolicy: WebEngineSettings.DisallowUnknownUrlSchemes

    Component.onCompleted: {
        userScripts.collection = [{
            name: "Hostra",
            injectionPoint: WebEngineScript.DocumentCreation,
            worldId: WebEngineScript.MainWorld,
            sourceCode: "{ const tell = console.debug.bind(console);"
                        + " window.Hostra = { postMessage: message => tell('Hostra ' + JSON.stringify(message)) }; }"
        }];
        url = address;
    }
    onLoadingChanged: loading => {
        if (loading.status === WebEngineView.LoadSucceededStatus || loading.status === WebEngineView.LoadFailedStatus)
            door?.finish(loading.errorDomain === WebEngineLoadingInfo.HttpStatusCodeDomain ? loading.errorCode : 0);
    }
    onJavaScriptConsoleMessage: (level, message) => {
        if (message.startsWith("Hostra ")) door?.hear(message.slice(7));
    }
    onNavigationRequested: request => {
        if (request.isMainFrame && !door?.mayOpen(request.url)) request.reject();
    }
    onRenderProcessTerminated: door?.fail()
    onWindowCloseRequested: door?.leave()
    onFeaturePermissionRequested: (origin, feature) => grantFeaturePermission(origin, feature, false)
    onJavaScriptDialogRequested: request => refuse(request)
    onFileDialogRequested: request => refuse(request)
    onColorDialogRequested: request => refuse(request)
    onAuthenticationDialogRequested: request => refuse(request)
    onContextMenuRequested: request => request.accepted = true
    onTooltipRequested: request => request.accepted = true
    onTouchSelectionMenuRequested: request => request.accepted = true
}
