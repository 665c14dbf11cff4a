import { updateHomeMainName } from '@/base/route/homeMain';
import { initAppLang } from '@/base/texts/AppLang';
import { initThemeData } from '@/base/theme/themeSlice';
import { TimestampManager } from '@/network/clock/TimestampManager';
import { getTradeDependencyInstance } from '@/network/dependency/holder';
import { HostConfigManager } from '@/network/host/HostConfigManager';
import { initFirebaseRemoteConfig } from '@/network/report/remoteConfig';
import { serverOrigin } from '@/platform/serverOrigin';
import { areas } from '../areas';
import { installDependency } from '../dependency/installDependency';
import { initialRouteNameInfo } from '../router/initialRoutes';
import { tabPages } from '../router/pages';
import { Env } from './firstInstall';

/** Runs what the areas do at start, and settles when the first page can be drawn whole. */
export const startApp = async () => {
  initThemeData();
  if (!serverOrigin()) {
    await initAppLang();
    return;
  }
  installDependency();
  TimestampManager.registerStateToUpdate();
  Env.init();
  updateHomeMainName(initialRouteNameInfo.homeMain, false);
  const starting = areas.flatMap((area) => area.start ?? []).map(async (start) => await start());
  await Promise.allSettled([initAppLang(), tabPages.VELKOR.preload(), ...starting]);
  getTradeDependencyInstance().multi.next('init_done');
  HostConfigManager.shared.initHostConfigFromServer();
  void initFirebaseRemoteConfig();
};
