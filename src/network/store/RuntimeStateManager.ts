export enum State {
  UNKNOWN,
  ING,
  DONE,
  FAILED,
}

interface RuntimeState {
  name: string;
  state: State;
  message: unknown;
  updateTime: number;
}

/** How the app's parts are doing, for the developer page. */
export class RuntimeStateManager {
  static readonly shared = new RuntimeStateManager();
  private readonly states = new Map<string, RuntimeState>();

  put(name: string, state: State, message?: unknown) {
    this.states.set(name, { name, state, message, updateTime: Date.now() });
  }

  /** In the order in which the names first came. */
  getStateList(): RuntimeState[] {
    return [...this.states.values()];
  }
}
