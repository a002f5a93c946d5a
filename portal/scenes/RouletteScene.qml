import engine
import portal

Scene {
    RouletteController { id: roulette }
    WheelStage { wheel: roulette }
}
