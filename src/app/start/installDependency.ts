import { AppState as PhoneState } from 'react-native';
import { defer, type Observable, switchMap } from 'rxjs';
import { accountInfo } from '@/account/state/accountInfo';
import { usePageActive } from '@/base/activity/usePageActive';
import { ErrorManager, wordsOf } from '@/base/error/ErrorManager';
import { lendRefusals, loadRefusalTexts } from '@/base/error/refusalWords';
import { isInMainlandChina } from '@/base/ip/ipLocation';
import { loadTexts } from '@/base/texts/loadTexts';
import { AppState, getTradeDependencyInstance } from '@/network/dependency/holder';
import { getProductType } from '@/network/edition/edition';
import { getHostConfig } from '@/network/host/HostConfigManager';
import { Log } from '@/network/log/Log';
import { LogLevel } from '@/network/log/LogLevel';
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

/** The account and the phone's risk data are loaded with the first request that needs them. */
const fromAccount = <T>(ask: (lent: AccountDependency) => Observable<T>) =>
  defer(() => import('@/account/signedIn/accountDependency')).pipe(
    switchMap(({ accountDependency }) => ask(accountDependency)),
  );
const envData = defer(() => import('@/account/risk/calcEnvData'));
const envSign = defer(() => import('@/account/risk/calcEnvSign'));

/** Lends the data layers what they need of the app, and tells them when it comes and goes. */
export const installDependency = () => {
  lendRefusals(async () => {
    const [{ refusals }, { ways }] = await Promise.all([
      import('@/change/refusals/refusals'),
      import('@/change/refusals/ways'),
      loadTexts('change'),
    ]);
    return { refusals, ways };
  });
  const holder = getTradeDependencyInstance();
  holder.tradeDependency = {
    getRunTimeHost: getHostConfig,
    getAccessToken: () => fromAccount((lent) => lent.getAccessToken()),
    renewAccessToken: () => fromAccount((lent) => lent.renewAccessToken()),
    getTradingToken: () => fromAccount((lent) => lent.getTradingToken()),
    renewTradingToken: (refused) => {
      void import('@/account/signedIn/accountDependency').then(({ accountDependency }) =>
        accountDependency.renewTradingToken(refused),
      );
    },
    getUserId: () => fromAccount((lent) => lent.getUserId()),
    registerUserId: () => fromAccount((lent) => lent.registerUserId()),
    getApiKeyCloudId: (key) => fromAccount((lent) => lent.getApiKeyCloudId(key)),
    getIsChina: isInMainlandChina,
    getLocale: () => Constants.locale,
    getProductType,
    usePageActive,
    calcEnvData: (kind) =>
      envData.pipe(switchMap((risk) => risk.calcEnvData(kind, accountInfo.read().userId))),
    calcEnvSign: (text) => envSign.pipe(switchMap((risk) => risk.calcEnvSign(text))),
    log,
    localizeError: (error) => ({ ...error, message: ErrorManager.localizeError(error).message }),
    loadRefusalTexts: (error) => (wordsOf(error) ? undefined : loadRefusalTexts()),
    getRequestRiskControlConfigRule: getRiskControlRule,
  };
  let isShown = PhoneState.currentState === 'active';
  PhoneState.addEventListener('change', (state) => {
    if ((state === 'active') === isShown) return;
    isShown = state === 'active';
    holder.appState.next(isShown ? AppState.enterToForeground : AppState.backToBackground);
  });
};
