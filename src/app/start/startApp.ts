import { areas } from '@/app/areas';
import { tabPages } from '@/app/router/pages';
import { initialRouteNameInfo } from '@/base/route/initialRoutes';
import { updateHomeMainName } from '@/base/route/openHome';
import { initAppLang } from '@/base/texts/initAppLang';
import { initThemeData } from '@/base/theme/themeSlice';
import { TimestampManager } from '@/network/clock/TimestampManager';
import { getTradeDependencyInstance } from '@/network/dependency/holder';
import { HostConfigManager } from '@/network/host/HostConfigManager';
import { Log } from '@/network/log/Log';
import { initFirebaseRemoteConfig } from '@/network/report/remoteConfig';
import { withTimeout } from '@/network/withTimeout';
import { serverOrigin } from '@/platform/build/serverOrigin';
import { idleCallback } from '@/platform/page/idleCallback';
import { Env } from './firstInstall';
import { installDependency } from './installDependency';

/** Milliseconds to wait for the areas before the first page renders. */
const waitLimit = 5000;

/** Runs a step. Errors are logged, and the app starts without it. */
const attempt = async (step: () => unknown) => {
  try {
    await step();
  } catch (error) {
    Log.e('start', error);
  }
};

/** Initialises all areas. Resolves when the first page can be rendered, and fails only if no texts can be loaded. */
export const startApp = async () => {
  void attempt(initThemeData);
  // Without a server, the app only shows which setting is missing.
  if (!serverOrigin()) {
    await initAppLang();
    return;
  }
  const steps = [
    installDependency,
    TimestampManager.registerStateToUpdate,
    // Stores the version of the first installation.
    Env.init,
    // `homeMain`: the home page of the exchange or of the on-chain wallet. `false`: the user hasn't switched between them yet.
    () => updateHomeMainName(initialRouteNameInfo.homeMain, false),
  ];
  // These steps are synchronous.
  for (const step of steps) void attempt(step);
  const texts = initAppLang();
  // The tab with which the exchange opens.
  const { initMain } = initialRouteNameInfo;
  const { preload } = tabPages[initMain];
  // The home page ("VELKOR") needs no other texts than `initAppLang` loads, so both can load at once. Other pages load their own
  // texts, for which the language must be known.
  const loadFirstPage = initMain === 'VELKOR' ? preload : () => texts.then(preload);
  const requiredSteps = [loadFirstPage, ...areas.flatMap((area) => area.start ?? [])].map(attempt);
  await Promise.all([texts, attempt(() => withTimeout(Promise.all(requiredSteps), waitLimit))]);
  const services = [
    // `TimestampManager` waits for this before it synchronizes the clock.
    () => getTradeDependencyInstance().multi.next('init_done'),
    () => HostConfigManager.shared.initHostConfigFromServer(),
    initFirebaseRemoteConfig,
  ];
  // Send these requests after the first page has rendered. A timer would end before that.
  idleCallback(() => {
    for (const service of services) void attempt(service);
  });
};
