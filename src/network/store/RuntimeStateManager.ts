export enum State {
  UNKNOWN,
  /** In progress. */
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

/** States of the app's services, for the developer page. */
export class RuntimeStateManager {
  static readonly shared = new RuntimeStateManager();
  private readonly states = new Map<string, RuntimeState>();

  put(name: string, state: State, message?: unknown) {
    this.states.set(name, { name, state, message, updateTime: Date.now() });
  }

  /** Sorted by the first call of `put` for each name. */
  getStateList(): RuntimeState[] {
    return [...this.states.values()];
  }
}
