import { useSyncExternalStore } from 'react';
import { useAccountInfoUserId } from '@/account/state/accountHooks';
import { accountInfo } from '@/account/state/accountInfo';
import { StorageUtils } from '@/network/store/StorageUtils';
import { isRecord } from '@/network/values';
import { CustomListSourceType } from './futuresLists';

const onFirst = [true, false] as const;
const offFirst = [false, true] as const;

/** All that users choose for trading by hand, with the values that each can have. The first one holds until they choose. */
const values = {
  // The order forms.
  orderType: [undefined, 'limit', 'market', 'trigger', 'grid', 'Market', 'Limit', 'OneClick', 'Trigger'],
  spotOrderType: [undefined, 'LIMIT', 'MARKET', 'ONE_CLICK', 'stop_limit_pro'],
  /** An order brings its take-profit and stop-loss along. */
  tpslSwitch: offFirst,
  /** Money is kept beside the investment of a one-click position. */
  extraMarginSwitch: offFirst,
  tpPriceType: ['LASTPRICE', 'MARKPRICE'],
  slPriceType: ['LASTPRICE', 'MARKPRICE'],
  /** How a take-profit and a stop-loss are typed. Each form begins with its own way. */
  tpInputMode: [undefined, 'price', 'pnl', 'percent', 'trailing'],
  slInputMode: [undefined, 'price', 'pnl', 'percent', 'trailing'],
  oneClickTpSlippageSettings: offFirst,
  oneClickSlSlippageSettings: offFirst,
  oneClickAiSlippage: offFirst,
  oneClickTradeNewTagDismissed: offFirst,
  percentageRateSetting: ['slider', 'tradeButton'],
  futuresPercentageRateSetting: ['slider', 'tradeButton'],
  /** An order that was placed empties its form. */
  createdOrderResetAmount: onFirst,
  showFuturesMultiOrderButton: offFirst,
  /** What the buttons of the one-click form say, and what stands below that. */
  SFTradeButtonText: ['OpenLongShort', 'BuySell', 'BetUpDown'],
  SFTradeButtonSetting: ['None', 'BuySellPrice', 'LiqPrice'],
  futuresTradeType: ['pro', 'simple'],
  /** One-click positions are opened with the money of a prop-trading stage. */
  isPropTrading: offFirst,

  // What is asked first.
  tradeOrder: onFirst,
  spotTradeOrder: onFirst,
  settingLeverage: onFirst,
  cancelTPSL: onFirst,
  showChaseOrderConfirm: onFirst,
  enableSpotLargeOrderSlippageConfirm: onFirst,
  enableSwapSlippageConfirm: onFirst,
  enableFuturesSlippageConfirm: onFirst,
  enableFuturesCloseSlippageConfirm: onFirst,

  // What is shown.
  orderPairType: ['all', 'current'],
  positionPairType: ['all', 'current'],
  /** The list below the futures form. */
  futuresListTab: [...Object.values(CustomListSourceType), 'history'],
  tradeSpotTab: ['limitMarket', 'stopLimitPro'],
  showOrderAmount: onFirst,
  showOrderCost: onFirst,
  showSpotMaxBuySellAmount: onFirst,
  showSpotEstimatedFee: onFirst,
  shareParamsFollowOrder: offFirst,
  hiddenDemoMode: offFirst,
  futuresChartsSettingPosition: ['top', 'bottom'],

  // What was told once.
  /** The sheet that explains one-click positions has been shown. */
  oneClickExplained: offFirst,
  /** The sheet that explains leverage has been shown. */
  showLeverageConfirm: offFirst,
  cancelLeverageToast: onFirst,
  /** That the order book can give the price of an order. */
  bestPriceExplained: offFirst,
  /** That positions can share their margin, or not. */
  marginModeExplained: offFirst,
  /** That a bonus can pay for a position. */
  bonusPaymentExplained: offFirst,
} as const;

export type AppPreferences = { [Name in keyof typeof values]: (typeof values)[Name][number] };
export type AppPreference = keyof AppPreferences;
/** Those that are on or off: rows with a switch. */
export type AppSwitch = {
  [Name in AppPreference]: AppPreferences[Name] extends boolean ? Name : never;
}[AppPreference];

const known: { [Name in AppPreference]: readonly AppPreferences[Name][] } = values;

/** They belong to the user, not to the phone. */
const place = () => `trade_choices/${accountInfo.read().userId || 'guest'}`;

const stored = (): Record<string, unknown> => {
  const record = StorageUtils.getObject<unknown>(place());
  return isRecord(record) ? record : {};
};

/** What the user has chosen, for handlers. */
export const GetAppPreferences = <Name extends AppPreference>(name: Name): AppPreferences[Name] => {
  const options = known[name];
  const chosen = stored()[name];
  return options[
    Math.max(
      0,
      options.findIndex((value) => value === chosen),
    )
  ]!;
};

export const SetAppPreferences = <Name extends AppPreference>(name: Name, value: AppPreferences[Name]) => {
  if (GetAppPreferences(name) !== value) StorageUtils.setObject(place(), { ...stored(), [name]: value });
};

const follow = (listener: () => void) => {
  const following = StorageUtils.addEventListener((key) => {
    if (key === place()) listener();
  });
  return () => following.remove();
};

/** One choice; its readers are drawn again when it changes, and for no other. */
export const useAppPreferences = <Name extends AppPreference>(name: Name): AppPreferences[Name] => {
  // The next user has other choices.
  useAccountInfoUserId();
  const read = () => GetAppPreferences(name);
  return useSyncExternalStore(follow, read, read);
};

/** The order type with which a futures form opens. Only the one-click form knows one-click orders. */
export const useFuturesOrderType = (isCompletelyIsolated = false): AppPreferences['orderType'] => {
  const orderType = useAppPreferences('orderType');
  return orderType === 'OneClick' && !isCompletelyIsolated ? 'market' : orderType;
};
