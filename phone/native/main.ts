import './language';
import { ring, setTime } from './clock';
import { happen, place, tree } from './drawing';
import { answerFinger } from './expo';
import { readKept } from './kept';
import { answerRequest, define, guard, send, sendError } from './outside';
import { connect, emit, show } from './reactNative';

// The native half of an Android phone, in plain JavaScript. It runs in the engine before the app, and does what it is
// told from outside.

/** The app's own parts, which `src/app/start/entry.ts` holds out. */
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

/** As a script of its own, which sees nothing of this one. */
const run = (script: string): unknown => Reflect.get(globalThis, 'eval')(script);

const commands = {
  tree,
  happen,
  place,
  ring,
  setTime,
  answerRequest,
  emit,
  show,
  connect,
  answerFinger,
  readKept,
  run,
  start: (app: string) => {
    const engine = HermesInternal as unknown as { enablePromiseRejectionTracker: (options: object) => void };
    engine.enablePromiseRejectionTracker({
      allRejections: true,
      onUnhandled: (_id: number, error: unknown) => sendError(error),
    });
    run(app);
    RN$AppRegistry.runApplication('main', { rootTag: 11, initialProps: {}, fabric: true });
  },
  /** Its answer says that all work before it is done. */
  catchUp: () => undefined,
  pageNames: () => globalThis.appInside?.areas.flatMap(({ routes }) => Object.keys(routes ?? {})) ?? [],
  open: (page: string, params: object) => globalThis.appInside?.navigation.navigate(page, params),
  /** Leaves whatever was open for the home page, or for another one. Tells whether the app does so without a question. */
  goHome: (page = 'main') => {
    const { navigation } = globalThis.appInside ?? {};
    navigation?.resetRoot({ index: 0, routes: [{ name: page }] });
    return navigation?.getRootState().routes.every(({ name }) => name === page) ?? false;
  },
  /** The page in front. */
  pageInFront: () => globalThis.appInside?.navigation.getCurrentRoute(),
  /** Whatever the app shows next, it has to ask for. */
  forgetAnswers: () => globalThis.appInside?.client.removeQueries({ fetchStatus: 'idle' }),
  speak: (locale: string) => globalThis.appInside?.changeNewLang(locale),
  /** Every change that has ended, as the app's log lists it: "bot.create/grid_v5 accepted". */
  changes: () =>
    globalThis.appInside?.Log.lines()
      .filter(({ tag }) => tag === 'change')
      .map(({ text }) => text) ?? [],
  /** What the app has told only its own log: failures that it lives with. */
  troubles: () =>
    globalThis.appInside?.Log.lines()
      .filter(({ level }) => /[ew]/.test(level))
      .map(({ tag, text }) => `${tag}: ${text}`) ?? [],
};
export type Commands = typeof commands;

define('phone', (text: string) => {
  const [id, name, values] = JSON.parse(text) as [number, keyof Commands, never[]];
  let value: unknown;
  guard(() => {
    value = (commands[name] as (...given: never[]) => unknown)(...values);
  });
  if (id) send('answer', { id, value });
});
