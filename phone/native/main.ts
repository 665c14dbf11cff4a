import './language';
import { fireTimer, setTime } from './clock';
import { dispatchEvent, place, tree } from './drawing';
import { setFingerprintAccepted } from './expo';
import { answerRequest, define, guard, send, sendError } from './outside';
import { connect, emit, show } from './reactNative';
import { readStoredData } from './storedData';

// The native side of an Android phone in plain JavaScript. Runs in the engine before the app, and executes the commands of the
// driver, the Node process that has started the engine.

/** Parts of the app that `src/app/start/entry.ts` exposes. */
interface AppInside {
  navigation: {
    navigate: (name: string, params?: object) => void;
    resetRoot: (state: object) => void;
    getRootState: () => { routes: { name: string }[] };
    getCurrentRoute: () => { key: string; name: string; params?: object } | undefined;
  };
  client: { removeQueries: (which: object) => void };
  changeNewLang: (locale: string) => void;
  Log: { lines: () => { level: string; tag: string; text: string }[] };
  areas: { routes?: object }[];
}

declare global {
  var appInside: AppInside | undefined;
  var RN$AppRegistry: { runApplication: (name: string, start: object) => void };
}

/** Runs a script in the global scope. */
const run = (script: string): unknown => Reflect.get(globalThis, 'eval')(script);

const commands = {
  tree,
  dispatchEvent,
  // Applies the layout, which the driver calculates.
  place,
  fireTimer,
  setTime,
  answerRequest,
  emit,
  // Moves the app to the background or back.
  show,
  // Changes whether the phone is online.
  connect,
  setFingerprintAccepted,
  readStoredData,
  run,
  /** Starts the app from the source text of its bundle. */
  start: (bundle: string) => {
    const engine = HermesInternal as unknown as { enablePromiseRejectionTracker: (options: object) => void };
    engine.enablePromiseRejectionTracker({
      allRejections: true,
      onUnhandled: (_id: number, error: unknown) => sendError(error),
    });
    run(bundle);
    // React Native's root tags end with 1.
    RN$AppRegistry.runApplication('main', { rootTag: 11, initialProps: {}, fabric: true });
  },
  /** Returns when the engine has finished all work before it. */
  finishWork: () => undefined,
  pageNames: () => globalThis.appInside?.areas.flatMap(({ routes }) => Object.keys(routes ?? {})) ?? [],
  open: (page: string, params: object) => globalThis.appInside?.navigation.navigate(page, params),
  /** Opens the home page or another one without history. Returns false if an open page asks the user first. */
  goHome: (page = 'main') => {
    const { navigation } = globalThis.appInside ?? {};
    navigation?.resetRoot({ index: 0, routes: [{ name: page }] });
    return navigation?.getRootState().routes.every(({ name }) => name === page) ?? false;
  },
  /** Current page with its parameters. */
  currentPage: () => globalThis.appInside?.navigation.getCurrentRoute(),
  /** Removes cached responses, so that the next page requests its data. */
  clearQueryCache: () => globalThis.appInside?.client.removeQueries({ fetchStatus: 'idle' }),
  setLanguage: (locale: string) => globalThis.appInside?.changeNewLang(locale),
  /** Finished changes from the app's log, such as "bot.create/grid_v5 accepted". */
  changes: () =>
    globalThis.appInside?.Log.lines()
      .filter(({ tag }) => tag === 'change')
      .map(({ text }) => text) ?? [],
  /** Warnings and errors from the app's log. */
  loggedErrors: () =>
    globalThis.appInside?.Log.lines()
      .filter(({ level }) => /[ew]/.test(level))
      .map(({ tag, text }) => `${tag}: ${text}`) ?? [],
};
export type Commands = typeof commands;

/** The driver calls this for each command. */
define('phone', (text: string) => {
  const [id, name, values] = JSON.parse(text) as [number, keyof Commands, never[]];
  let value: unknown;
  guard(() => {
    value = (commands[name] as (...given: never[]) => unknown)(...values);
  });
  // Id 0: the driver doesn't wait for the result.
  if (id) send('answer', { id, value });
});
