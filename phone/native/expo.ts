/*
 * Builds the global `expo` object, through which the app reaches its native modules. `moduleOf`
 * gives the functions listed in `expoModules` a stub that reports the call, and then lays the
 * working parts from `results` over these stubs. The working parts share state: files and secrets
 * are kept in the maps of `storedData`, and one variable decides how fingerprint prompts end.
 * Network calls leave through `request`, and their reply is stored in the `NativeResponse` that
 * the app passed to `NativeRequest`.
 */
import type { Reply } from '../messages';
import { fromBase64, toBase64 } from './base64';
import { define, guard, note, request, reportMissing } from './outside';
import { type ExpoModule, expoModules, hasFingerprint, hasPhotos, manifest } from './setup';
import { files, secrets } from './storedData';

// Expo's native modules, with the functions that their packages declare for Android.

class EventEmitter {
  #listeners = new Map<string, Set<(...values: unknown[]) => void>>();
  addListener(name: string, listener: (...values: unknown[]) => void) {
    // A set keeps a listener once, even if it is added twice. The returned `remove` is tied to
    // this set, so after `removeAllListeners` it doesn't touch listeners that were added later.
    const listeners = this.#listeners.get(name) ?? new Set();
    this.#listeners.set(name, listeners.add(listener));
    return { remove: () => listeners.delete(listener) };
  }
  removeListener(name: string, listener: () => void) {
    this.#listeners.get(name)?.delete(listener);
  }
  removeAllListeners(name: string) {
    this.#listeners.delete(name);
  }
  emit(name: string, ...values: unknown[]) {
    this.#listeners.get(name)?.forEach((listener) => guard(() => listener(...values)));
  }
}
class NativeModule extends EventEmitter {}
class SharedObject extends EventEmitter {
  release() {}
}
class SharedRef extends SharedObject {}

class NativeResponse extends SharedObject {
  /**
   * Stands in until `NativeRequest.start` replaces the whole record. The getters read the current
   * one, so status and body are only meaningful once `start` has resolved.
   */
  reply: Reply = { status: 0, url: '', headers: [], text: '', base64: '' };
  get _rawHeaders() {
    return this.reply.headers;
  }
  get status() {
    return this.reply.status;
  }
  get url() {
    return this.reply.url;
  }
  async startStreaming() {
    // Hands over the whole body at once, so no events with parts of it follow.
    return fromBase64(this.reply.base64);
  }
  cancelStreaming() {}
  async arrayBuffer() {
    // `fromBase64` creates a new array that fills its buffer, so the buffer holds exactly the
    // bytes of the body.
    return fromBase64(this.reply.base64).buffer;
  }
  async text() {
    return this.reply.text;
  }
}

class NativeRequest extends SharedObject {
  cancel = () => {};
  constructor(readonly response: NativeResponse) {
    super();
  }
  async start(url: string, options: { method: string; headers: [string, string][] }, body?: Uint8Array) {
    // This promise never resolves, it can only reject. `cancel` thereby makes `start` fail at
    // once, and a reply that arrives later is dropped without changing `response`. After the
    // reply, cancelling has no effect.
    const cancelled = new Promise<never>((_resolve, reject) => {
      this.cancel = () => reject(new Error('The request has been cancelled'));
    });
    const base64 = body ? toBase64(body) : undefined;
    const reply = request({ method: options.method, headers: options.headers, url, base64 });
    this.response.reply = await Promise.race([reply, cancelled]);
  }
}

/** A file or folder. `files` contains both by URI, a folder as an empty text. */
class FileOrFolder extends SharedObject {
  /**
   * Holds only the URI: objects with the same URI share one entry in `files`, and constructing one
   * creates nothing there.
   */
  constructor(public uri: string) {
    super();
  }
  validatePath() {}
  get exists() {
    return files.has(this.uri);
  }
  create() {
    files.set(this.uri, '');
  }
  delete() {
    files.delete(this.uri);
  }
  writeSync(text: string) {
    files.set(this.uri, text);
  }
  async text() {
    return files.get(this.uri);
  }
  /** The first bytes of a JPEG, whatever the file: the app and the sandbox only read the type of pictures. */
  async base64() {
    return toBase64(Uint8Array.of(0xff, 0xd8, 0xff, 0xe0));
  }
  async move(target: FileOrFolder) {
    // If there is no source, the target becomes an empty text.
    files.set(target.uri, files.get(this.uri) ?? '');
    files.delete(this.uri);
  }
  listAsRecords() {
    return [...files.keys()]
      .filter((uri) => uri !== this.uri && uri.startsWith(this.uri))
      .map((uri) => ({ uri, isDirectory: false }));
  }
}

/** The user's response to fingerprint prompts. */
let isFingerprintAccepted = true;
/**
 * Applies to all later prompts, those of `ExpoSecureStore` as well as those of
 * `ExpoLocalAuthentication`.
 */
export const setFingerprintAccepted = (isAccepted: boolean) => {
  isFingerprintAccepted = isAccepted;
};
const requestFingerprint = (prompt = '') => {
  note(`The phone asks for a finger: ${prompt}`);
  return isFingerprintAccepted;
};

/**
 * `Math.random` is looked up at each call, so the seeded version from `clock.ts` is used when the
 * driver sets the time. Runs with the same start time and the same order of calls then get the
 * same bytes and ids.
 */
const randomBytes = (length: number) => Uint8Array.from({ length }, () => Math.floor(Math.random() * 256));
const randomId = () => {
  // Each byte needs two digits, such as "0a" for 10: the pattern below matches exactly 32 digits,
  // and would leave a shorter text without hyphens.
  const hex = Array.from(randomBytes(16), (byte) => byte.toString(16).padStart(2, '0')).join('');
  // Version 4 of UUIDs, which fixes the digits "4" and "8".
  return hex.replace(/^(.{8})(.{4}).(.{3}).(.{3})(.{12})$/, '$1-$2-4$3-8$4-$5');
};

const photo = { uri: 'file:///data/cache/photo.jpg', fileName: 'photo.jpg', width: 600, height: 400 };
const choosePhoto = async () =>
  hasPhotos ? { canceled: false, assets: [photo] } : { canceled: true, assets: null };

/**
 * Editing changes nothing. Each step returns the same object, so that calls can be chained, and
 * the result is `photo` again with its original size.
 */
class EditedPhoto extends SharedObject {
  width = photo.width;
  height = photo.height;
  crop() {
    return this;
  }
  resize() {
    return this;
  }
  async renderAsync() {
    return this;
  }
  async saveAsync() {
    return { ...photo, base64: await new FileOrFolder(photo.uri).base64() };
  }
}

interface ReadOptions {
  requireAuthentication?: boolean;
  authenticationPrompt?: string;
}

/**
 * Working parts of the native modules, by module name. All other functions return null, or a permission. Don't write async arrow
 * functions with destructured or default parameters here: the phones' engine returns nothing from them. Only the app's bundle is
 * compiled to avoid that.
 */
const results: Record<string, object> = {
  ExpoFetchModule: { NativeRequest, NativeResponse },
  ExpoClipboard: { getStringAsync: async () => '' },
  ExpoCrypto: {
    getRandomValues: (array: Uint8Array) => array.set(randomBytes(array.length)),
    getRandomBytes: randomBytes,
    randomUUID: randomId,
  },
  ExpoSecureStore: {
    // The prompt comes before the lookup, so a refused finger throws even if nothing is stored
    // under the key. A missing key gives null.
    getValueWithKeyAsync: async (key: string, readOptions?: ReadOptions) => {
      if (readOptions?.requireAuthentication && !requestFingerprint(readOptions.authenticationPrompt))
        throw new Error('User canceled');
      return secrets.get(key) ?? null;
    },
    getValueWithKeySync: (key: string) => secrets.get(key) ?? null,
    // The value comes before the key here, the reverse of `Map.set`.
    setValueWithKeyAsync: async (value: string, key: string) => void secrets.set(key, value),
    setValueWithKeySync: (value: string, key: string) => void secrets.set(key, value),
    deleteValueWithKeyAsync: async (key: string) => void secrets.delete(key),
  },
  ExponentConstants: {
    manifest: JSON.stringify(manifest),
    executionEnvironment: 'bare',
    platform: { android: {} },
  },
  FileSystem: {
    documentDirectory: 'file:///data/files/',
    cacheDirectory: 'file:///data/cache/',
    bundleDirectory: 'asset:///',
    FileSystemFile: class extends FileOrFolder {},
    FileSystemDirectory: class extends FileOrFolder {},
  },
  ExponentImagePicker: { launchImageLibraryAsync: choosePhoto, launchCameraAsync: choosePhoto },
  ExpoImageManipulator: { manipulate: () => new EditedPhoto() },
  ExpoLocalAuthentication: {
    // These four answers depend on the same flag and must agree: without a fingerprint there is no
    // hardware, no enrolment, level 0 and an empty list of types.
    hasHardwareAsync: async () => hasFingerprint,
    isEnrolledAsync: async () => hasFingerprint,
    // 3 is the level of strong biometrics.
    getEnrolledLevelAsync: async () => (hasFingerprint ? 3 : 0),
    // 1 is a fingerprint.
    supportedAuthenticationTypesAsync: async () => (hasFingerprint ? [1] : []),
    // A refusal resolves with `success: false`, whereas `getValueWithKeyAsync` throws.
    authenticateAsync: async (options: { promptMessage?: string }) =>
      requestFingerprint(options.promptMessage)
        ? { success: true }
        : { success: false, error: 'user_cancel' },
  },
};

/** Permissions are granted when the app requests them. */
const permission = (granted: boolean) => ({
  granted,
  status: granted ? 'granted' : 'undetermined',
  canAskAgain: true,
  expires: 'never',
});

const each = <Value>(keys: string[], make: (key: string) => Value) =>
  Object.fromEntries(keys.map((key) => [key, make(key)]));

/**
 * The order of the sources matters: later ones win, so `results` must stay last to replace the
 * stubs. A module without an entry there keeps only stubs, as `Object.assign` skips undefined.
 */
const moduleOf = ({ name, functions, asyncFunctions, viewFunctions, classes }: ExpoModule) => {
  // Keeps no state: "requestPermissionsAsync" returns a granted permission, while
  // "getPermissionsAsync" returns an undetermined one, even after a request.
  const answer = (key: string) => {
    reportMissing(`${name}.${key}`);
    return /permission/i.test(key) ? permission(key.startsWith('request')) : null;
  };
  const ofViews = each(viewFunctions, (key) => async () => answer(key));
  return Object.assign(
    new NativeModule(),
    { __expo_module_name__: name },
    // All views of a module share these functions.
    { ViewPrototypes: new Proxy({}, { get: () => ofViews }) },
    each(functions, (key) => () => answer(key)),
    each(asyncFunctions, (key) => async () => answer(key)),
    each(classes, () => class extends SharedObject {}),
    results[name],
  );
};

/**
 * An unknown name gives empty lists instead of an error.
 */
const viewConfig = (name: string) => {
  const { props = [], events = [] } = expoModules.find((module) => module.name === name) ?? {};
  return {
    validAttributes: Object.fromEntries(props.map((prop) => [prop, true])),
    // Names of native events, such as "topOnLoad", with the property that handles them, "onLoad".
    directEventTypes: Object.fromEntries(
      events.map((event) => [event.replace('on', 'topOn'), { registrationName: event }]),
    ),
  };
};

// Creates all modules as soon as this code is loaded, so it must come after `results` and the
// classes that `moduleOf` uses.
define('expo', {
  EventEmitter,
  NativeModule,
  SharedObject,
  SharedRef,
  modules: Object.fromEntries(expoModules.map((module) => [module.name, moduleOf(module)])),
  getViewConfig: viewConfig,
  uuidv4: randomId,
  uuidv5: randomId,
  installOnUIRuntime: () => undefined,
  reloadAppAsync: async () => note('The app starts anew.'),
});
