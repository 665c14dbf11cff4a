import { AppState as PhoneState } from 'react-native';
import { defer, type Observable, switchMap } from 'rxjs';
import { accountInfo } from '@/account/state/accountInfo';
import { usePageActive } from '@/base/activity/usePageActive';
import { ErrorManager, localizedErrorText } from '@/base/error/ErrorManager';
import { loadRejectionTexts, registerRejections } from '@/base/error/rejectionTexts';
import { isInMainlandChina } from '@/base/ip/ipLocation';
import { loadTexts } from '@/base/texts/loadTexts';
import { AppState, getTradeDependencyInstance } from '@/network/dependency/holder';
import { getProductType } from '@/network/edition/edition';
import { getHostConfig } from '@/network/host/HostConfigManager';
import { Log } from '@/network/log/Log';
import { LogLevel } from '@/network/log/LogLevel';
import { sendReports } from '@/network/report/collector';
import { getRiskControlRule } from '@/network/request/riskData';
import { Constants } from '@/platform/build/constants';

const log = (level: LogLevel, tag: string, message: string) => {
  if (level === LogLevel.LEVEL_NONE) return;
  if (level === LogLevel.LEVEL_INFO) Log.i(tag, message);
  else if (level === LogLevel.LEVEL_WARNING) Log.w(tag, message);
  else if (level >= LogLevel.LEVEL_ERROR) Log.e(tag, message);
  else Log.d(tag, message);
};

type AccountDependency = typeof import('@/account/signedIn/accountDependency').accountDependency;

/** The account's modules are loaded with the first request that needs them. */
const fromAccount = <T>(ask: (dependency: AccountDependency) => Observable<T>) =>
  defer(() => import('@/account/signedIn/accountDependency')).pipe(
    switchMap(({ accountDependency }) => ask(accountDependency)),
  );
// Device data and signatures for the server's risk checks.
const envData = defer(() => import('@/account/risk/calcEnvData'));
const envSign = defer(() => import('@/account/risk/calcEnvSign'));

/** Passes the app's dependencies to the network layer, and reports when the app enters the foreground or background. */
export const installDependency = () => {
  // When the server rejects a request, the app shows a text for the error code, and may offer an action, such as a deposit. Both
  // tables are loaded with the first rejection.
  registerRejections(async () => {
    const [{ rejections }, { recoveryActions }] = await Promise.all([
      import('@/change/rejections/rejections'),
      import('@/change/rejections/recoveryActions'),
      // `rejections` contains the ids of these texts.
      loadTexts('change'),
    ]);
    return { rejections, recoveryActions };
  });
  const holder = getTradeDependencyInstance();
  holder.tradeDependency = {
    getRunTimeHost: getHostConfig,
    getAccessToken: () => fromAccount((dependency) => dependency.getAccessToken()),
    renewAccessToken: () => fromAccount((dependency) => dependency.renewAccessToken()),
    getTradingToken: () => fromAccount((dependency) => dependency.getTradingToken()),
    discardTradingTokens: (rejected) => {
      void import('@/account/signedIn/accountDependency').then(({ accountDependency }) =>
        accountDependency.discardTradingTokens(rejected),
      );
    },
    getUserId: () => fromAccount((dependency) => dependency.getUserId()),
    registerUserId: () => fromAccount((dependency) => dependency.registerUserId()),
    getUserSecret: () => fromAccount((dependency) => dependency.getUserSecret()),
    getApiKeyCloudId: (key) => fromAccount((dependency) => dependency.getApiKeyCloudId(key)),
    getIsChina: isInMainlandChina,
    getLocale: () => Constants.locale,
    getProductType,
    usePageActive,
    calcEnvData: (kind) =>
      envData.pipe(switchMap((risk) => risk.calcEnvData(kind, accountInfo.read().userId))),
    calcEnvSign: (text) => envSign.pipe(switchMap((risk) => risk.calcEnvSign(text))),
    log,
    localizeError: (error) => ({ ...error, message: ErrorManager.localizeError(error).message }),
    // Some errors have a text that is already loaded.
    loadRejectionTexts: (error) => (localizedErrorText(error) ? undefined : loadRejectionTexts()),
    getRequestRiskControlConfigRule: getRiskControlRule,
  };
  let isInForeground = PhoneState.currentState === 'active';
  PhoneState.addEventListener('change', (state) => {
    if ((state === 'active') === isInForeground) return;
    isInForeground = state === 'active';
    holder.appState.next(isInForeground ? AppState.enterToForeground : AppState.backToBackground);
    if (!isInForeground) void sendReports();
  });
};
