import engine
import portal

Scene {
    DailyBonusController { id: bonus }
    WheelStage { wheel: bonus }
}
