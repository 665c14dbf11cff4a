import {
  applyMiddleware,
  combineReducers,
  legacy_createStore as createStore,
  type Middleware,
  type Reducer,
} from 'redux';
import { type Observable, Subject } from 'rxjs';

export interface Action {
  type: string;
  data?: unknown;
}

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

export const dispatch = (type: string, data?: unknown) => AppStore.dispatch({ type, data });

/** Runs work that begins with an action and ends with further ones, until its subscription is ended. */
export const runEffect = (effect: (actions: Observable<Action>) => Observable<Action>) =>
  effect(actions).subscribe((action) => AppStore.dispatch(action));

export interface Slice<State> {
  read: () => State;
}

/** Adds a slice to the store. Reading it means importing its owner, so it is always there, and typed. */
export const defineSlice = <State>(
  name: string,
  initial: State,
  reducer: (state: State, action: Action) => State,
): Slice<State> => {
  const read = () => AppStore.getState()[name] as State;
  reducers[name] = (state, action) => (state === undefined ? initial : reducer(state as State, action));
  AppStore.replaceReducer(combineReducers(reducers));
  return { read };
};
