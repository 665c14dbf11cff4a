import { useEffect, useState } from 'react';
import { Constants } from '@/platform/build/constants';
import { canUpdate } from './openUpdate';
import { getAppVersionInfo, readVersionFile, VersionConfigName, type VersionFile } from './versionFile';

/**
 * The newest version of the app, from a file on the server ("cloud stats"). By default, it is the file for the dialog at start.
 * Undefined until it is loaded. Keeps the last file if a new one can't be read.
 */
export const useCloudStats = (name: VersionConfigName = VersionConfigName.velkorAppVersion) => {
  const [file, setFile] = useState<VersionFile>();
  useEffect(() => {
    const subscription = readVersionFile(name).subscribe((loadedFile) => {
      // Details of the installation file for Android, empty if the file has none.
      if (loadedFile) setFile({ size: '', checksum: '', ...loadedFile });
    });
    return () => subscription.unsubscribe();
  }, [name]);
  return file;
};

/** Name of the version file for updates that users look up themselves. Dunra is the sister edition of the app. */
export const manualFileName = Constants.isDunra
  ? VersionConfigName.dunraAppVersion_manual
  : VersionConfigName.velkorAppVersion_manual;

/** Whether a newer version can be installed. Checked whenever `active` becomes true. */
export const useNewVersionAvailable = (active: boolean) => {
  const [isAvailable, setAvailable] = useState(false);
  useEffect(() => {
    if (!active) return undefined;
    const subscription = readVersionFile(manualFileName).subscribe((file) => {
      if (file) setAvailable(canUpdate(getAppVersionInfo(file)));
    });
    return () => subscription.unsubscribe();
  }, [active]);
  return isAvailable;
};
