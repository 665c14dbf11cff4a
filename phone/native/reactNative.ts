/*
 * Answers the app's lookups of native modules with plain objects. `findModule` serves them from
 * `parts`, where `nativePart` wraps each entry of `modules`, so that calling an undefined function
 * is reported instead of throwing. Calls of the app reach the driver through `send` and `note`,
 * while news from the driver reaches the app through `emit`. `show` and `connect` also change the
 * state that modules return later. The globals at the end have to exist before the app's bundle
 * runs, because React Native looks them up.
 */
import { now, startTimer, stopTimer } from './clock';
import { bars, getParentNode, measures, setNativeProps } from './drawing';
import { define, guard, nativePart, note, send, reportMissing } from './outside';
import { fontScale, hasPhotos, isIPhone, isRightToLeft, link, locale, screen } from './setup';

// Native modules of React Native and other libraries. Functions that are not defined here do nothing.

type Callback = (...values: unknown[]) => void;
interface Callable {
  emit: (name: string, data: unknown) => void;
}

/**
 * Holds functions that make a module, not the modules themselves. Until the app registers
 * `RCTDeviceEventEmitter`, `emit` drops events without a report.
 */
const callable = new Map<string, () => Callable>();
/** Sends a device event to the app. */
export const emit = (name: string, data?: unknown) =>
  guard(() => callable.get('RCTDeviceEventEmitter')?.().emit(name, data));

/** State of the app, and of the phone's connection. */
let state = 'active';
/**
 * Both the event and `getCurrentState` use this shape, so the app gets the same answer whether it
 * listens or asks.
 */
const connectionOf = (isConnected: boolean) => ({
  type: isConnected ? 'wifi' : 'none',
  isConnected,
  isInternetReachable: isConnected,
  details: isConnected ? { isConnectionExpensive: false } : null,
});
let connection = connectionOf(true);

/** Moves the app to the background or back. */
export const show = (isShown: boolean) => {
  // Set before the event, so that a listener that calls `getCurrentAppState` already gets the new
  // state.
  state = isShown ? 'active' : 'background';
  emit('appStateDidChange', { app_state: state });
};
/**
 * This only tells the app. Requests fail because of a separate flag in `phone/network.ts`, so
 * going offline takes both.
 */
export const connect = (isConnected: boolean) => {
  connection = connectionOf(isConnected);
  emit('netInfo.networkStatusDidChange', connection);
};

const constants = (value: object) => ({ getConstants: () => value });

/** Pixels per point. */
const scale = 2.625;
const points = { ...screen, scale, fontScale };
/**
 * A screen 400 points wide has 400 * 2.625 = 1050 pixels. `densityDpi` has to match `scale`:
 * Android counts 160 dpi as 1, and 160 * 2.625 = 420.
 */
const pixels = {
  width: screen.width * scale,
  height: screen.height * scale,
  scale,
  fontScale,
  densityDpi: 420,
};
const frame = { x: 0, y: 0, ...screen };

interface Exception {
  message: string;
  originalMessage?: string;
  stack: { methodName: string; file: string; lineNumber: number; column: number }[];
}
const reportException = ({ message, originalMessage, stack }: Exception) => {
  // Rebuilds the text form of a stack from its parsed frames, such as "    at save (app.js:3:7)",
  // because the driver expects `stack` as one string.
  const lines = stack.map((at) => `    at ${at.methodName} (${at.file}:${at.lineNumber}:${at.column})`);
  send('error', { text: originalMessage ?? message, stack: lines.join('\n') });
};

const modules: Record<string, object> = {
  // Device
  PlatformConstants: constants({
    isTesting: false,
    reactNativeVersion: { major: 0, minor: 88, patch: 2, prerelease: null },
    // All phones run as Android. Those with `isIPhone` only format numbers like an iPhone, and have an older Android version.
    Version: isIPhone ? 34 : 35,
    Release: isIPhone ? '14' : '15',
    Model: 'Stand-in',
    Brand: 'google',
    Manufacturer: 'Stand-in',
    uiMode: 'normal',
  }),
  DeviceInfo: constants({
    Dimensions: {
      window: points,
      screen: points,
      windowPhysicalPixels: pixels,
      screenPhysicalPixels: pixels,
    },
    isEdgeToEdge: true,
  }),
  SourceCode: constants({ scriptURL: 'file://index.android.bundle' }),
  I18nManager: constants({
    isRTL: isRightToLeft,
    doLeftAndRightSwapInRTL: true,
    localeIdentifier: locale,
  }),
  StatusBarManager: constants({ HEIGHT: bars.top, DEFAULT_BACKGROUND_COLOR: 0 }),
  Appearance: { getColorScheme: () => 'light' },
  AppState: {
    ...constants({ initialAppState: 'active' }),
    // Reads `state` at each call, unlike `initialAppState`, which stays 'active'.
    getCurrentAppState: (callback: Callback) => callback({ app_state: state }),
  },
  AccessibilityInfo: {
    isReduceMotionEnabled: (callback: Callback) => callback(false),
    isTouchExplorationEnabled: (callback: Callback) => callback(false),
  },
  KeyboardObserver: {},
  SoundManager: {},
  Vibration: {},

  // Actions
  ExceptionsManager: { reportException },
  DeviceEventManager: { invokeDefaultBackPressHandler: () => note('The app closes.') },
  DialogManagerAndroid: {
    ...constants({ buttonClicked: 'buttonClicked', dismissed: 'dismissed', buttonNegative: -2 }),
    /** The app's only system dialog offers to take a photo or, with its second button, to choose one. */
    showAlert: ({ title = '', message = '' }, _fail: Callback, press: Callback) => {
      note(`${title}: ${message}`);
      // -2 is `buttonNegative` from the constants above, the second button. Without photos,
      // `press` is never called, so the app gets no answer.
      if (hasPhotos) press('buttonClicked', -2);
    },
  },
  IntentAndroid: {
    getInitialURL: async () => link ?? null,
    openSettings: async () => note('The phone opens its settings.'),
    canOpenURL: async () => true,
    openURL: async (url: string) => note(`The phone opens ${url}`),
  },
  PermissionsAndroid: { checkPermission: async () => false, requestPermission: async () => 'denied' },
  ShareModule: { share: async () => ({ action: 'sharedAction' }) },
  ImageLoader: {},

  // Network, except for requests, which use Expo's module
  WebSocketModule: {
    // Returns nothing about success. The driver later emits `websocketOpen` or `websocketFailed`
    // with the same id.
    connect: (url: string, _protocols: unknown, options: { headers?: Record<string, string> }, id: number) =>
      send('socket', { id, url, headers: options.headers ?? {} }),
    send: (text: string, id: number) => send('socketSend', { id, text }),
    // Uses another key than `send`, because the driver decodes `base64` only if `text` is
    // undefined. An empty text therefore still goes out as text.
    sendBinary: (base64: string, id: number) => send('socketSend', { id, base64 }),
    close: (_code: number, _reason: string, id: number) => send('socketClose', { id }),
  },
  Networking: { clearCookies: (callback: Callback) => callback(false) },
  BlobModule: constants({ BLOB_URI_SCHEME: 'content', BLOB_URI_HOST: 'app.blob' }),
  FileReaderModule: {},

  // Scheduling and views
  NativeMicrotasksCxx: {
    // Without `guard`, an error in `work` would only reject this promise, which nobody keeps.
    queueMicrotask: (work: () => void) => void Promise.resolve().then(() => guard(work)),
  },
  NativeIdleCallbacksCxx: {
    requestIdleCallback: (work: Callback) =>
      startTimer(() => work({ didTimeout: false, timeRemaining: () => 30 }), 1),
    cancelIdleCallback: stopTimer,
  },
  NativePerformanceCxx: { now },
  NativeAnimatedModule: {
    // Animations end after 50 ms without frames in between, and call their callbacks.
    startAnimatingNode: (_animation: number, _node: number, { toValue = 1 }, onEnd: Callback) =>
      startTimer(() => onEnd({ finished: true, value: toValue }), 50),
    // Gives 0 for every node, since the values of nodes aren't tracked here.
    getValue: (_node: number, callback: Callback) => callback(0),
  },
  NativeDOMCxx: {
    ...measures,
    getParentNode,
    setNativeProps,
    linkRootNode: () => null,
  },
  UIManager: {},

  // Libraries
  RNCNetInfo: {
    // Reads the variable at each call, because `connect` replaces the object instead of changing
    // it.
    getCurrentState: async () => connection,
  },
  RNCSafeAreaContext: constants({ initialWindowMetrics: { insets: bars, frame } }),
  RNCWebViewModule: { isFileUploadSupported: async () => true },
  RNGestureHandlerModule: { install: () => true },
  RNSModule: {},
  RNSVGSvgViewModule: {},
  RNSVGRenderableModule: {},
  RNViewShot: { captureRef: async () => 'file:///data/cache/view.jpg' },
};

/**
 * Wrapped once at the start, so repeated lookups of a name return the same proxy.
 */
const parts = new Map(
  Object.entries(modules).map(([name, functions]) => [name, nativePart(name, functions)]),
);
const findModule = (name: string) => {
  // React Native then uses the default of each flag.
  if (name === 'NativeReactNativeFeatureFlagsCxx') return {};
  // An unknown module is reported once per name, and the app gets null.
  if (!parts.has(name)) reportMissing(`module ${name}`);
  return parts.get(name) ?? null;
};

define('__turboModuleProxy', findModule);
// Turns null into undefined, which is what a missing property of an ordinary object gives.
define('nativeModuleProxy', new Proxy({}, { get: (_none, name) => findModule(String(name)) ?? undefined }));
define('RN$Bridgeless', true);
// Registering a name again replaces its earlier function.
define('RN$registerCallableModule', (name: string, make: () => Callable) => callable.set(name, make));
define('RN$LegacyInterop_UIManager_getConstants', () => ({}));
define('RN$LegacyInterop_UIManager_getConstantsForViewManager', (name: string) =>
  reportMissing(`view ${name}`),
);
define('RN$LegacyInterop_UIManager_getDefaultEventTypes', () => ({}));

// React Native defines these itself. Its console calls `nativeLoggingHook`.
for (const name of ['console', 'setImmediate']) Reflect.deleteProperty(globalThis, name);
// `note` takes only the text, so the log level that React Native passes second is dropped.
define('nativeLoggingHook', note);

// Makes libraries for animations, gestures and storage use their JavaScript version for tests.
define('process', { env: { JEST_WORKER_ID: '1', NODE_ENV: 'production' } });
define('jest', {});
