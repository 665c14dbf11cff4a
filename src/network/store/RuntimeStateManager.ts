import { named } from '../named';

export enum State {
  UNKNOWN,
  ING,
  DONE,
  FAILED,
}

export const RuntimeStateName = named(
  'app_start_time',
  'exchange_websocket',
  'account_websocket',
  'account_token',
  'query_merge_candle_data',
  'request_balance',
  'publishers',
  'expert_game_data',
  'pushToken',
);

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
