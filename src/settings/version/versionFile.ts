import { catchError, map, type Observable, of } from 'rxjs';
import { staticFile } from '@/base/files/staticFile';
import { Network } from '@/network/request/Network';
import { isRecord } from '@/network/values';
import { Constants } from '@/platform/constants';

/** The files that tell which versions there are: one for the offer at start, one for the red dot. */
export const VersionConfigName = {
  velkorAppVersion: 'velkor_app_version',
  dunraAppVersion: 'dunra_app_version',
  velkorAppVersion_manual: 'velkor_app_version_manual',
  dunraAppVersion_manual: 'dunra_app_version_manual',
} as const;
export type VersionConfigName = (typeof VersionConfigName)[keyof typeof VersionConfigName];

/** The newest version for one kind of build. */
export interface AppVersion {
  version_code?: number;
  version_name?: string;
  /** Where the update is. */
  url?: string;
  /** The release notes, by language. */
  content?: Record<string, string>;
  /** It can't be declined. */
  isForce?: boolean;
}

export interface VersionFile {
  /** Of the installation file for Android. */
  size?: string;
  checksum?: string;
  [build: string]: AppVersion | string | undefined;
}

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
  return isRecord(version) ? version : undefined;
};

/** What users call a version. */
export const nameOfVersion = ({ version_name, version_code }: AppVersion): string =>
  version_name || String(version_code ?? '');

/** Whether there is a newer version than the one that runs. */
export const isNewer = (version: AppVersion | undefined): boolean =>
  Number(version?.version_code ?? 0) > Number(Constants.version);

/** A version file, if it can be had and knows this kind of build. */
export const readVersionFile = (name: VersionConfigName): Observable<VersionFile | undefined> =>
  Network.getCDN<unknown>(staticFile(name)).pipe(
    map((file) =>
      isRecord(file) && getAppVersionInfo(file as VersionFile) ? (file as VersionFile) : undefined,
    ),
    catchError(() => of(undefined)),
  );
