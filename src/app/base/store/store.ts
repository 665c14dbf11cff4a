import { combineReducers, legacy_createStore as createStore, type Reducer } from 'redux';

export interface Action {
  type: string;
  data?: unknown;
}

const reducers: Record<string, Reducer<unknown, Action>> = {};

/** The one store of the app-wide state. A slice joins it when the file that defines it is first imported. */
export const AppStore = createStore((state: Record<string, unknown> = {}, _action: Action) => state);

export const dispatch = (type: string, data?: unknown) => AppStore.dispatch({ type, data });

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
