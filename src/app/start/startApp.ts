import { areas } from '@/app/areas';
import { tabPages } from '@/app/router/pages';
import { initialRouteNameInfo } from '@/base/route/initialRoutes';
import { updateHomeMainName } from '@/base/route/openHome';
import { initAppLang } from '@/base/texts/AppLang';
import { initThemeData } from '@/base/theme/themeSlice';
import { TimestampManager } from '@/network/clock/TimestampManager';
import { getTradeDependencyInstance } from '@/network/dependency/holder';
import { HostConfigManager } from '@/network/host/HostConfigManager';
import { Log } from '@/network/log/Log';
import { initFirebaseRemoteConfig } from '@/network/report/remoteConfig';
import { withTimeout } from '@/network/withTimeout';
import { serverOrigin } from '@/platform/build/serverOrigin';
import { Env } from './firstInstall';
import { installDependency } from './installDependency';

/** Milliseconds that the first page waits for the areas. It is drawn without what has not come by then. */
const waitLimit = 5000;

/** A step that fails is told in the log, and the app starts without it. */
const attempt = async (step: () => unknown) => {
  try {
    await step();
  } catch (error) {
    Log.e('start', error);
  }
};

/** Runs what the areas do at start, and settles when the first page can be drawn. Fails only without any texts. */
export const startApp = async () => {
  void attempt(initThemeData);
  if (!serverOrigin()) {
    await initAppLang();
    return;
  }
  const steps = [
    installDependency,
    TimestampManager.registerStateToUpdate,
    Env.init,
    () => updateHomeMainName(initialRouteNameInfo.homeMain, false),
  ];
  // These steps are done at once, one after the other: nobody has to wait for them.
  for (const step of steps) void attempt(step);
  const texts = initAppLang();
  const { initMain } = initialRouteNameInfo;
  const { preload } = tabPages[initMain];
  // Home speaks with the first texts. Any other page waits for the rest, which follow them.
  const bringFirstPage = initMain === 'VELKOR' ? preload : () => texts.then(preload);
  const needed = [bringFirstPage, ...areas.flatMap((area) => area.start ?? [])].map(attempt);
  await Promise.all([texts, attempt(() => withTimeout(Promise.all(needed), waitLimit))]);
  const services = [
    () => getTradeDependencyInstance().multi.next('init_done'),
    () => HostConfigManager.shared.initHostConfigFromServer(),
    initFirebaseRemoteConfig,
  ];
  // The first page is drawn before the servers are asked.
  setTimeout(() => {
    for (const service of services) void attempt(service);
  });
};
