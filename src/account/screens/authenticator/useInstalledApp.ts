import { useEffect, useState } from 'react';
import { Constants } from '@/platform/build/constants';
import { canOpenUrl } from '@/platform/otherApps/openUrl';

/** Whether an app on this phone opens such links. A browser does not tell. */
export const useInstalledApp = (url: string): boolean => {
  const [isInstalled, setInstalled] = useState(false);
  useEffect(() => {
    if (Constants.os === 'web') return undefined;
    let isCurrent = true;
    canOpenUrl(url).then(
      (answer) => {
        if (isCurrent) setInstalled(answer);
      },
      () => undefined,
    );
    return () => {
      isCurrent = false;
    };
  }, [url]);
  return isInstalled;
};
