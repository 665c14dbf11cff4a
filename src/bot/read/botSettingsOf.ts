import {
  type Data,
  defineRecord,
  type Field,
  list,
  parseSettings,
  rawValue,
  toOptionalText,
} from '@/network/answer/fields';
import { convertToExchangeOrder } from './convertToExchangeOrder';
import type { ExchangeOrder } from './ExchangeOrder';

/** Servers send a missing value as 0 or an empty text, or omit it. */
const setting: Field<string | undefined> = {
  read: (value) => (Number(value) === 0 ? undefined : toOptionalText(value)),
};

/** Settings that views read from the raw data: the records in this folder don't contain them. */
const readFurtherSettings = defineRecord({
  /** Recurring purchases. */
  coins: list(defineRecord({ interval: setting, perVolume: setting, priceLimit: setting })),
  autoSettlement: rawValue,
  feeRate: setting,
  followType: setting,
  profitStop: setting,
  profitStopType: setting,
  profitStopAmount: setting,
  profitStopDelay: setting,
  lossStop: setting,
  lossStopType: setting,
  lossStopAmount: setting,
  lossStopDelay: setting,
  closeSellModelProfitStop: setting,
  closeSellModelLossStop: setting,
});

/**
 * Everything about a bot that doesn't change by itself, such as its investment, range and stops, and whether it is paused. Leaves
 * out its name and note. Two records with the same settings differ only in live values and these labels: see `live`.
 */
export const botSettingsOf = ({ originOrderData }: ExchangeOrder): Data => {
  const {
    originOrderData: _,
    transferRecord: _transferRecord,
    lastTradeTime: _lastTradeTime,
    // Labels of the user, which no other change depends on.
    note: _note,
    customize_name: _name,
    // Dual investments have records of their own in `earn/dual`.
    exchangeFinancialOrder: _dual,
    ...settings
  } = parseSettings(() => convertToExchangeOrder(originOrderData)) ?? {};
  return { ...settings, further: readFurtherSettings(originOrderData.hm_order_data) };
};
