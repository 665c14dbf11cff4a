import { loadLanguage } from '@/app/base/texts/localeData';
import { TimestampManager } from '@/network/clock/TimestampManager';
import { getTradeDependencyInstance } from '@/network/dependency/holder';
import { HostConfigManager } from '@/network/host/HostConfigManager';
import { initFirebaseRemoteConfig } from '@/network/report/remoteConfig';
import { serverOrigin } from '@/platform/serverOrigin';
import { areas } from '../areas';
import { installDependency } from '../dependency/installDependency';
import { tabPages } from '../router/pages';

/** Runs what the areas do at start, and settles when the first page can be drawn whole. */
export const startApp = async () => {
  const isConnected = serverOrigin() !== undefined;
  if (isConnected) {
    installDependency();
    TimestampManager.registerStateToUpdate();
  }
  for (const area of areas) for (const start of area.start ?? []) start();
  await Promise.allSettled([loadLanguage('en'), tabPages.VELKOR.preload()]);
  if (!isConnected) return;
  getTradeDependencyInstance().multi.next('init_done');
  HostConfigManager.shared.initHostConfigFromServer();
  void initFirebaseRemoteConfig();
};
