// Runs in the page of a slot game. It tells the app what the game does, and gives the app's bet panel words for what the
// game can do: the company's own are under window.Kalamba.GUI.
(function () {
  const gui = window.Kalamba && window.Kalamba.GUI;
  if (!gui || window.HostraGetBets) return;
  const tell = (name, fields) => {
    const texts = {};
    for (const key in fields) texts[key] = String(fields[key]);
    window.Hostra && window.Hostra.postMessage({ name: name, fields: texts });
  };
  const bets = () => gui.getBetMultipliers();
  const at = () => Math.max(0, bets().indexOf(gui.getBetMultiplier()));
  const choose = index => gui.setBetMultiplier(bets()[Math.min(Math.max(index, 0), bets().length - 1)]);

  window.HostraGetBets = () => JSON.stringify(bets());
  window.HostraGetBaseBetInCoins = () => gui.getBaseBet();
  window.HostraIncreaseBetMultiplier = () => choose(at() + 1);
  window.HostraDecreaseBetMultiplier = () => choose(at() - 1);
  window.HostraResetBetMultiplier = () => choose(0);
  window.HostraLastBetMultiplier = () => choose(bets().length - 1);
  window.HostraGetBonusSpins = () =>
    tell("bonusSpins", { freeSpinsLeft: gui.getFreeSpinsLeft(), bonusSpinsLeft: gui.getBonusSpinsLeft() });

  // A spin that the app has begun is paid for there: telling its bet would take it a second time.
  let isAsked = false;
  const spin = gui.spin.bind(gui);
  gui.spin = () => {
    isAsked = true;
    return spin();
  };
  gui.on("loadEnd", () => tell("loadEnd", {}));
  gui.on("uiState", isActive => tell("gameUiState", { isActive: isActive }));
  gui.on("betChange", bet => tell("betChange", { betAmount: bet }));
  gui.on("spinStart", bet => {
    tell("gameSpinStart", isAsked ? {} : { betAmount: bet });
    isAsked = false;
  });
  gui.on("spinEnd", round => tell("gameSpinEnd", round));
})();
