import { catchError, map, type Observable, of } from 'rxjs';
import { count, type Data, dataOf, defineRecord, flag, text, textOf } from '@/network/answer/fields';
import { staticFile } from '@/network/host/staticFile';
import { Network } from '@/network/request/Network';
import { isRecord } from '@/network/values';
import { Constants } from '@/platform/build/constants';

/** The files that tell which versions there are: one for the offer at start, one for the red dot. */
export const VersionConfigName = {
  velkorAppVersion: 'velkor_app_version',
  dunraAppVersion: 'dunra_app_version',
  velkorAppVersion_manual: 'velkor_app_version_manual',
  dunraAppVersion_manual: 'dunra_app_version_manual',
} as const;
export type VersionConfigName = (typeof VersionConfigName)[keyof typeof VersionConfigName];

const readVersion = defineRecord({
  version_code: count(),
  version_name: text(),
  /** Where the update is. */
  url: text(),
  /** The release notes, by language. */
  content: {
    read: (notes): Partial<Record<string, string>> =>
      Object.fromEntries(Object.entries(dataOf(notes)).map(([language, note]) => [language, textOf(note)])),
  },
  /** It can't be declined. */
  isForce: flag('isForce'),
});
/** The newest version for one kind of build. */
export type AppVersion = Partial<ReturnType<typeof readVersion>>;

/** By kind of build, with what is known of the installation file for Android beside it. */
export type VersionFile = Data;

/** The name of this kind of build in a version file. A browser always has the newest one. */
const buildName = (): string | undefined => {
  const { isAndroid, isIos, isFromTF, channel, bundleID } = Constants;
  if (isAndroid) return `android_${channel}`;
  if (!isIos) return undefined;
  return `${isFromTF ? 'tf_ios_' : 'ios_'}${bundleID}`;
};

export const getAppVersionInfo = (file: VersionFile | undefined): AppVersion | undefined => {
  const name = buildName();
  const version = name && file?.[name];
  return isRecord(version) ? readVersion(version) : undefined;
};

/** What users call a version. */
export const nameOfVersion = ({ version_name, version_code }: AppVersion): string =>
  version_name || String(version_code ?? '');

/** Whether there is a newer version than the one that runs. */
export const isNewer = (version: AppVersion | undefined): boolean =>
  Number(version?.version_code ?? 0) > Number(Constants.version);

/** A version file, if it can be had and knows this kind of build. */
export const readVersionFile = (name: VersionConfigName): Observable<VersionFile | undefined> =>
  Network.getCDN(staticFile(name)).pipe(
    map((file) => (getAppVersionInfo(dataOf(file)) ? dataOf(file) : undefined)),
    catchError(() => of(undefined)),
  );
