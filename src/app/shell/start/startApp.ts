/*
 * Prepares the app in two stages: what the first page waits for, and then the work that may go on
 * behind it. Without a server origin, only theme and language are prepared.
 */
import { initAppLang } from '@/app/base/texts/AppLang';
import { initThemeData } from '@/app/base/theme/themeSlice';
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
  if (!serverOrigin()) {
    await Promise.allSettled([initThemeData(), initAppLang()]);
    return;
  }
  // Comes before the areas' start functions, which begin to run as soon as the map below calls
  // them.
  installDependency();
  TimestampManager.registerStateToUpdate();
  // The async wrapper turns a start that throws at once into a rejection, which allSettled then
  // absorbs.
  const starting = areas.flatMap((area) => area.start ?? []).map(async (start) => await start());
  await Promise.allSettled([initThemeData(), initAppLang(), tabPages.VELKOR.preload(), ...starting]);
  // Sent even if some of the steps above failed.
  getTradeDependencyInstance().multi.next('init_done');
  HostConfigManager.shared.initHostConfigFromServer();
  void initFirebaseRemoteConfig();
};
