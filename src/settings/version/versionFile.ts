import { catchError, map, type Observable, of } from 'rxjs';
import {
  type Data,
  defineRecord,
  flag,
  numberOrUndefined,
  text,
  toOptionalText,
  toRecordOrEmpty,
} from '@/network/answer/fields';
import { staticFile } from '@/network/host/staticFile';
import { Network } from '@/network/request/Network';
import { isRecord } from '@/network/values';
import { Constants } from '@/platform/build/constants';

/** Version files of the app's two editions: one for the dialog at start, a manual one for the red dot and the page "About". */
export const VersionConfigName = {
  velkorAppVersion: 'velkor_app_version',
  dunraAppVersion: 'dunra_app_version',
  velkorAppVersion_manual: 'velkor_app_version_manual',
  dunraAppVersion_manual: 'dunra_app_version_manual',
} as const;
export type VersionConfigName = (typeof VersionConfigName)[keyof typeof VersionConfigName];

const readVersion = defineRecord({
  /** Build number, like `Constants.version`. */
  version_code: numberOrUndefined(),
  version_name: text(),
  /** Address of the update. */
  url: text(),
  /** Release notes by language. */
  content: {
    read: (notes): Partial<Record<string, string>> =>
      Object.fromEntries(
        Object.entries(toRecordOrEmpty(notes)).map(([language, note]) => [language, toOptionalText(note)]),
      ),
  },
  /** The update is mandatory. Unlike other fields, the server doesn't name this one in snake case. */
  isForce: flag('isForce'),
});
/** The newest version of one kind of build. */
export type AppVersion = Partial<ReturnType<typeof readVersion>>;

/** Versions by kind of build, and details of the installation file for Android. */
export type VersionFile = Data;

/** Key of this build in a version file. Undefined in browsers, which always run the newest version. */
const buildKey = (): string | undefined => {
  const { isAndroid, isIos, isFromTF, channel, bundleID } = Constants;
  // `isFromTF`: a build for Apple's test program, TestFlight.
  if (isAndroid) return `android_${channel}`;
  if (!isIos) return undefined;
  return `${isFromTF ? 'tf_ios_' : 'ios_'}${bundleID}`;
};

/** The newest version of this kind of build. Undefined if the file has none. */
export const getAppVersionInfo = (file: VersionFile | undefined): AppVersion | undefined => {
  const name = buildKey();
  const version = name && file?.[name];
  return isRecord(version) ? readVersion(version) : undefined;
};

export const nameOfVersion = ({ version_name, version_code }: AppVersion): string =>
  version_name || String(version_code ?? '');

/** Whether the version is newer than the running one. */
export const isNewer = (version: AppVersion | undefined): boolean =>
  Number(version?.version_code ?? 0) > Number(Constants.version);

/** Reads a version file. Emits undefined if it can't be loaded or lacks this kind of build. */
export const readVersionFile = (name: VersionConfigName): Observable<VersionFile | undefined> =>
  Network.getCDN(staticFile(name)).pipe(
    map((file) => (getAppVersionInfo(toRecordOrEmpty(file)) ? toRecordOrEmpty(file) : undefined)),
    catchError(() => of(undefined)),
  );
