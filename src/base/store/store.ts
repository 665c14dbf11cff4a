import {
  applyMiddleware,
  combineReducers,
  legacy_createStore as createStore,
  type Middleware,
  type Reducer,
} from 'redux';
import { type Observable, Subject } from 'rxjs';
import { Log } from '@/network/log/Log';

// State that the whole app shares. `defineSlice` adds a part of it, `dispatch` sends the actions that change it, and `runEffect`
// starts side effects of actions, such as requests.

export interface Action {
  type: string;
  data?: unknown;
}

declare const dataType: unique symbol;

/** Name of an action, with the type of its data. */
export type ActionName<Data> = string & { readonly [dataType]: Data };

export const actionName = <Data = undefined>(name: string) => name as ActionName<Data>;

/** Whether an action has one of these names. Narrows the type of its data. */
export const isAction = <Data>(
  action: Action,
  ...names: ActionName<Data>[]
): action is { type: string; data: Data } => names.some((name) => name === action.type);

const reducers: Record<string, Reducer<unknown, Action>> = {};
const actions = new Subject<Action>();

/** Emits each action after the reducers have processed it. */
const emitActions: Middleware = () => (next) => (action) => {
  const result = next(action);
  actions.next(action as Action);
  return result;
};

/** The global store. A slice is added when the file that defines it is first imported. */
export const AppStore = createStore(
  (state: Record<string, unknown> = {}, _action: Action) => state,
  applyMiddleware(emitActions),
);

export const dispatch = <Data>(
  type: ActionName<Data>,
  ...[data]: undefined extends Data ? [data?: NoInfer<Data>] : [data: NoInfer<Data>]
) => AppStore.dispatch({ type, data });

/** Runs a side effect that receives all actions, and dispatches those that it emits. */
export const runEffect = (effect: (actions: Observable<Action>) => Observable<Action>) =>
  effect(actions).subscribe((action) => AppStore.dispatch(action));

export interface Slice<State> {
  /** Returns the current state. Components use `useSlice`, which renders them again after changes. */
  read: () => State;
}

/** Adds a slice to the store. If its reducer throws or returns undefined, the state stays unchanged. */
export const defineSlice = <State>(
  name: string,
  initial: State,
  reducer: (state: State, action: Action) => State,
): Slice<State> => {
  const read = () => AppStore.getState()[name] as State;
  reducers[name] = (state, action) => {
    if (state === undefined) return initial;
    try {
      const next = reducer(state as State, action);
      return next === undefined ? state : next;
    } catch (error) {
      Log.e('store', `${name} cannot take ${action.type}`, error);
      return state;
    }
  };
  AppStore.replaceReducer(combineReducers(reducers));
  return { read };
};
