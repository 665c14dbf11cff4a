/*
 * Fills the holder's tradeDependency with functions that the data layers can call, then turns
 * phone state changes into events on the same holder. Both token getters emit undefined, while the
 * two environment calculations fail for whoever subscribes. The current phone state is read once,
 * before the listener is added, so that later changes can be compared with it.
 */
import { AppState as PhoneState } from 'react-native';
import { of, throwError } from 'rxjs';
import { ErrorManager } from '@/app/base/error/ErrorManager';
import { AppState, getTradeDependencyInstance } from '@/network/dependency/holder';
import { getProductType } from '@/network/edition/edition';
import { getHostConfig } from '@/network/host/HostConfigManager';
import { Log } from '@/network/log/Log';
import { LogLevel } from '@/network/log/LogLevel';
import { getRiskControlRule } from '@/network/request/riskData';
import { Constants } from '@/platform/constants';

const log = (level: LogLevel, tag: string, message: string) => {
  // LEVEL_NONE has to leave first, as it would otherwise fall through to one of the branches
  // below.
  if (level === LogLevel.LEVEL_NONE) return;
  if (level === LogLevel.LEVEL_INFO) Log.i(tag, message);
  else if (level === LogLevel.LEVEL_WARNING) Log.w(tag, message);
  else if (level >= LogLevel.LEVEL_ERROR) Log.e(tag, message);
  else Log.d(tag, message);
};

/**
 * The factory runs on subscription, so calling calcEnvData or calcEnvSign doesn't throw by itself.
 */
const notOnThisPhone = () => throwError(() => new Error('This phone cannot vouch for the app'));

/** Lends the data layers what they need of the app, and tells them when it comes and goes. */
export const installDependency = () => {
  const holder = getTradeDependencyInstance();
  holder.tradeDependency = {
    getRunTimeHost: getHostConfig,
    getAccessToken: () => of(undefined),
    getTradingToken: () => of(undefined),
    getLocale: () => Constants.locale,
    getProductType,
    calcEnvData: notOnThisPhone,
    calcEnvSign: notOnThisPhone,
    log,
    localizeError: (error) => ({ ...error, message: ErrorManager.localizeError(error).message }),
    getRequestRiskControlConfigRule: getRiskControlRule,
  };
  let isShown = PhoneState.currentState === 'active';
  PhoneState.addEventListener('change', (state) => {
    // Only crossings of the 'active' border count: active, inactive, background sends
    // backToBackground once, at inactive.
    if ((state === 'active') === isShown) return;
    isShown = state === 'active';
    holder.appState.next(isShown ? AppState.enterToForeground : AppState.backToBackground);
  });
};
