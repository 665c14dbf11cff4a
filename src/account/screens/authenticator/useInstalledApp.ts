import { useEffect, useState } from 'react';
import { Constants } from '@/platform/build/constants';
import { canOpenUrl } from '@/platform/otherApps/openUrl';

/** Whether an installed app opens the URL. Always false in browsers, which can't check it. */
export const useInstalledApp = (url: string): boolean => {
  const [isInstalled, setInstalled] = useState(false);
  useEffect(() => {
    if (Constants.os === 'web') return undefined;
    let isCurrent = true;
    canOpenUrl(url).then(
      (canOpen) => {
        if (isCurrent) setInstalled(canOpen);
      },
      () => undefined,
    );
    return () => {
      isCurrent = false;
    };
  }, [url]);
  return isInstalled;
};
