import type { PlainMessageId } from '@/base/texts/translate';
import type { InvestmentSource } from '@/futures/open/investmentSource';
import { MultiRichOrderType } from '@/futures/propTrading/multiRich';
import type { OneClickOrderMode } from '@/futures/terms/oneClick';

interface ModeTexts {
  title: PlainMessageId;
  about: PlainMessageId;
}

/** Modes of opening a position, in the order of the menu. */
export const orderModes: Record<OneClickOrderMode, ModeTexts> = {
  Market: { title: 'word_market', about: 'sf_order_type_desc_market' },
  // A market order with a limit for its slippage.
  OneClick: { title: 'one_click_trade_v2', about: 'sf_order_type_desc_one_click' },
  Limit: { title: 'futures_type_limit', about: 'sf_order_type_desc_limit' },
  Trigger: { title: 'futures_type_trigger', about: 'sf_order_type_desc_triggers' },
};

/** In prop trading, the descriptions say whose money is at risk. */
export const modesInPropTrading = (kind: MultiRichOrderType): typeof orderModes => {
  const about =
    kind === MultiRichOrderType.mock ? 'sf_order_type_rich_mock_desc' : 'sf_order_type_rich_real_desc';
  return {
    ...orderModes,
    Market: { ...orderModes.Market, about },
    Limit: { ...orderModes.Limit, about },
  };
};

export const isOrderMode = (value: unknown): value is OneClickOrderMode =>
  typeof value === 'string' && value in orderModes;

/** Modes available for each kind of source. */
export const modesBySource: Record<InvestmentSource['type'], readonly OneClickOrderMode[]> = {
  own: Object.keys(orderModes).filter(isOrderMode),
  bonus: ['Market'],
  // Prop trading.
  propTrading: ['Market', 'Limit'],
};

/** The initial mode by the last order type of any futures form. Market orders become `OneClick`, which limits slippage. */
export const modeOf = (stored?: string): OneClickOrderMode => {
  const last = stored?.toLowerCase();
  if (last === 'trigger') return 'Trigger';
  // `grid` is a split order, which consists of limit orders.
  return last === 'limit' || last === 'grid' ? 'Limit' : 'OneClick';
};
