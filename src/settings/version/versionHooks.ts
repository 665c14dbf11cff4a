import { useEffect, useState } from 'react';
import { Constants } from '@/platform/build/constants';
import { canUpdate } from './openUpdate';
import { getAppVersionInfo, readVersionFile, VersionConfigName, type VersionFile } from './versionFile';

/** The newest versions; a file that can't be read leaves the last one. */
export const useCloudStats = (name: VersionConfigName = VersionConfigName.velkorAppVersion) => {
  const [file, setFile] = useState<VersionFile>();
  useEffect(() => {
    const reading = readVersionFile(name).subscribe((read) => {
      if (read) setFile({ size: '', checksum: '', ...read });
    });
    return () => reading.unsubscribe();
  }, [name]);
  return file;
};

/** What users find when they look for an update themselves. */
export const manualFile = Constants.isDunra
  ? VersionConfigName.dunraAppVersion_manual
  : VersionConfigName.velkorAppVersion_manual;

/** Whether a newer version can be installed; looked up each time the page comes to the front. */
export const useNewVersionAvailable = (active: boolean) => {
  const [isAvailable, setAvailable] = useState(false);
  useEffect(() => {
    if (!active) return undefined;
    const reading = readVersionFile(manualFile).subscribe((file) => {
      if (file) setAvailable(canUpdate(getAppVersionInfo(file)));
    });
    return () => reading.unsubscribe();
  }, [active]);
  return isAvailable;
};
