/** The app's translation function: a text's id and its values. */
export type Translate = (id: string, values?: Record<string, string | number>) => string;

/** Texts shared by several trade errors. */
export const TradeErrorConstants = {
  insufficientBalance: (t: Translate) => t('trade_error_insufficient_balance'),
  lessThanMinQuantity: (t: Translate) => t('trade_error_less_than_min_quantity'),
  networkError: (t: Translate) => t('trade_error_network'),
  lowAmount: (minAmount: string, t: Translate) => t('trade_error_low_amount', { text: minAmount }),
  priceTooLow: (minPrice: string, t: Translate) => t('trade_error_price_too_low', { text: minPrice }),
  lowCost: (minCost: string, t: Translate) => t('trade_error_low_cost', { text: minCost }),
  unknownError: (code: string, text: string, t: Translate) => t('trade_error_unknown', { code, text }),
  // Currently unused: forms show these texts by their ids.
  inputPrice: (t: Translate) => t('trade_error_input_price'),
  inputTriggerPrice: (t: Translate) => t('trade_error_input_trigger_price'),
  inputQuantity: (t: Translate) => t('trade_error_input_quantity'),
  inputTrailingPercent: (t: Translate) => t('trade_error_input_trailing_percent'),
  balanceNotEnough: (t: Translate) => t('trade_error_balance_not_enough'),
};
