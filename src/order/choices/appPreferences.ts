import { useSyncExternalStore } from 'react';
import { useAccountInfoUserId } from '@/account/state/accountHooks';
import { accountInfo } from '@/account/state/accountInfo';
import { StorageUtils } from '@/network/store/StorageUtils';
import { isRecord } from '@/network/values';
import { CustomListSourceType } from './futuresLists';

const defaultOn = [true, false] as const;
const defaultOff = [false, true] as const;

/**
 * Preferences for manual trading with their allowed values. The first value is the default; `undefined` leaves it to the form.
 */
const values = {
  // Order forms
  // Lower-case types belong to the manual form (`grid`: several orders over a price range), the others to the one-click form
  // (`OneClick`: a market order with a slippage limit).
  orderType: [undefined, 'limit', 'market', 'trigger', 'grid', 'Market', 'Limit', 'OneClick', 'Trigger'],
  spotOrderType: [undefined, 'LIMIT', 'MARKET', 'ONE_CLICK', 'stop_limit_pro'],
  /** Attach a take-profit and a stop-loss to new orders. */
  tpslSwitch: defaultOff,
  /** Deposit extra margin into one-click positions. */
  extraMarginSwitch: defaultOff,
  /** Price that triggers take-profits and stop-losses. */
  tpPriceType: ['LASTPRICE', 'MARKPRICE'],
  slPriceType: ['LASTPRICE', 'MARKPRICE'],
  /** Unit in which take-profits and stop-losses are entered. Each form has its own default. */
  tpInputMode: [undefined, 'price', 'pnl', 'percent', 'trailing'],
  slInputMode: [undefined, 'price', 'pnl', 'percent', 'trailing'],
  /** Limit the slippage of new take-profits and stop-losses. */
  oneClickTpSlippageSettings: defaultOff,
  oneClickSlSlippageSettings: defaultOff,
  /** Use the slippage that the exchange recommends as this limit. */
  oneClickAiSlippage: defaultOff,
  /** The "new" tag of one-click orders is hidden, as the user has selected them once. */
  oneClickTradeNewTagDismissed: defaultOff,
  /** How the share of the balance is selected: with a slider or with buttons. */
  percentageRateSetting: ['slider', 'tradeButton'],
  futuresPercentageRateSetting: ['slider', 'tradeButton'],
  /** Clear the form after an order was placed. */
  createdOrderResetAmount: defaultOn,
  /** Display both opening buttons in the one-click form. */
  showFuturesMultiOrderButton: defaultOff,
  /** Labels of the buttons in the one-click form, and the figure below them. */
  SFTradeButtonText: ['OpenLongShort', 'BuySell', 'BetUpDown'],
  SFTradeButtonSetting: ['None', 'BuySellPrice', 'LiqPrice'],
  /** Open one-click positions with funds of the exchange, which the user trades in a prop-trading stage. */
  isPropTrading: defaultOff,

  // Confirmations and warnings
  /** Confirm futures orders. */
  tradeOrder: defaultOn,
  spotTradeOrder: defaultOn,
  /** Confirm a high leverage. */
  settingLeverage: defaultOn,
  cancelTPSL: defaultOn,
  /** Confirm futures orders whose price follows a level of the order book. */
  showChaseOrderConfirm: defaultOn,
  // Warn about high slippage. "Swap" stands for conversions.
  enableSpotLargeOrderSlippageConfirm: defaultOn,
  enableSwapSlippageConfirm: defaultOn,
  enableFuturesSlippageConfirm: defaultOn,
  enableFuturesCloseSlippageConfirm: defaultOn,

  // Display
  orderPairType: ['all', 'current'],
  positionPairType: ['all', 'current'],
  /** Tab below the futures form. */
  futuresListTab: [...Object.values(CustomListSourceType), 'history'],
  tradeSpotTab: ['limitMarket', 'stopLimitPro'],
  showOrderAmount: defaultOn,
  showOrderCost: defaultOn,
  showSpotMaxBuySellAmount: defaultOn,
  showSpotEstimatedFee: defaultOn,
  /** Display a share button next to the order button. */
  shareParamsFollowOrder: defaultOff,
  /** Display the demo currency as USDT. */
  hiddenDemoMode: defaultOff,
  futuresChartsSettingPosition: ['top', 'bottom'],

  // Explanations, once per user: `true` after they were shown
  oneClickExplained: defaultOff,
  /** Explains leverage. */
  showLeverageConfirm: defaultOff,
  /** Not an explanation. Despite its name, `true` shows the toast: a lower maximum has reduced the leverage. */
  cancelLeverageToast: defaultOn,
  /** Explains that the order book can set the price of an order. */
  bestPriceExplained: defaultOff,
  /** Explains cross and isolated margin. */
  marginModeExplained: defaultOff,
  /** Explains that bonuses can pay for positions. */
  bonusPaymentExplained: defaultOff,
} as const;

export type AppPreferences = { [Name in keyof typeof values]: (typeof values)[Name][number] };
export type AppPreference = keyof AppPreferences;
/** Preferences that are on or off. */
export type AppSwitch = {
  [Name in AppPreference]: AppPreferences[Name] extends boolean ? Name : never;
}[AppPreference];

const allowedValues: { [Name in AppPreference]: readonly AppPreferences[Name][] } = values;

/** Storage key, one per user. */
const storageKey = () => `trade_choices/${accountInfo.read().userId || 'guest'}`;

const readStored = (): Record<string, unknown> => {
  const record = StorageUtils.getObject<unknown>(storageKey());
  return isRecord(record) ? record : {};
};

/** Reads a preference in event handlers; views call `useAppPreferences`. */
export const GetAppPreferences = <Name extends AppPreference>(name: Name): AppPreferences[Name] => {
  const options = allowedValues[name];
  const storedValue = readStored()[name];
  // The first value is the default, also if the stored one is no longer allowed.
  return options.find((value) => value === storedValue) ?? options[0]!;
};

export const SetAppPreferences = <Name extends AppPreference>(name: Name, value: AppPreferences[Name]) => {
  if (GetAppPreferences(name) !== value)
    StorageUtils.setObject(storageKey(), { ...readStored(), [name]: value });
};

const subscribe = (listener: () => void) => {
  const subscription = StorageUtils.addEventListener((key) => {
    if (key === storageKey()) listener();
  });
  return () => subscription.remove();
};

/** Returns a preference, and renders the component again only when this one changes. */
export const useAppPreferences = <Name extends AppPreference>(name: Name): AppPreferences[Name] => {
  // Renders again after a change of user, which has no storage event.
  useAccountInfoUserId();
  const read = () => GetAppPreferences(name);
  return useSyncExternalStore(subscribe, read, read);
};

/**
 * Last selected order type, for the initial state of a futures form. The one-click form and the manual one share this preference,
 * so the result can be a type of the other form.
 */
export const useFuturesOrderType = ({ isOneClickForm = false } = {}): AppPreferences['orderType'] => {
  const orderType = useAppPreferences('orderType');
  // The manual form has no market orders with a slippage limit.
  if (orderType === 'OneClick' && !isOneClickForm) return 'market';
  return orderType;
};
