import {
  applyMiddleware,
  combineReducers,
  legacy_createStore as createStore,
  type Middleware,
  type Reducer,
} from 'redux';
import { type Observable, Subject } from 'rxjs';
import { Log } from '@/network/log/Log';

export interface Action {
  type: string;
  data?: unknown;
}

declare const carried: unique symbol;

/** The name of an action, which knows what the action carries. */
export type ActionName<Data> = string & { readonly [carried]: Data };

export const actionName = <Data = undefined>(name: string) => name as ActionName<Data>;

/** Whether an action is one of these; its data is then typed. */
export const isAction = <Data>(
  action: Action,
  ...names: ActionName<Data>[]
): action is { type: string; data: Data } => names.some((name) => name === action.type);

const reducers: Record<string, Reducer<unknown, Action>> = {};
const actions = new Subject<Action>();

/** Tells each action once the slices have taken it. */
const tellActions: Middleware = () => (next) => (action) => {
  const taken = next(action);
  actions.next(action as Action);
  return taken;
};

/** The one store of the app-wide state. A slice joins it when the file that defines it is first imported. */
export const AppStore = createStore(
  (state: Record<string, unknown> = {}, _action: Action) => state,
  applyMiddleware(tellActions),
);

export const dispatch = <Data>(
  type: ActionName<Data>,
  ...[data]: undefined extends Data ? [data?: NoInfer<Data>] : [data: NoInfer<Data>]
) => AppStore.dispatch({ type, data });

/** Runs work that begins with an action and ends with further ones, until its subscription is ended. */
export const runEffect = (effect: (actions: Observable<Action>) => Observable<Action>) =>
  effect(actions).subscribe((action) => AppStore.dispatch(action));

export interface Slice<State> {
  read: () => State;
}

/**
 * Adds a slice to the store. Reading it means importing its owner, so it is always there, and typed. What a reducer
 * can't take, such as a reply without data, leaves the slice as it was.
 */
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
