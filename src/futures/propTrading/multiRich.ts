import { isVirtualSymbol } from '@/futures/account/customAsset';
import { OneClickTerms } from '@/futures/terms/oneClick';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { propTradingSymbolTag } from '@/market/tags/ExchangeSymbolTags';
import { stringEnum } from '@/network/stringEnum';

// Prop trading, called "multi rich" by the servers: users trade with funds of the exchange, first in the demo currency and then
// with real money.

export const MultiRichOrderType = { mock: 'multi_rich_mock', real: 'multi_rich_real' } as const;
export type MultiRichOrderType = (typeof MultiRichOrderType)[keyof typeof MultiRichOrderType];

/** Modes of the futures page. The last two are prop trading, with the demo currency and with real money. Currently unused. */
export const FuturesTradeUIType = stringEnum(
  'MANUAL',
  'OPEN_CLOSE',
  'MULTI',
  'MULTI_BONUS',
  'MULTI_RICH_MOCK',
  'MULTI_RICH_REAL',
);
export type FuturesTradeUIType = keyof typeof FuturesTradeUIType;

const kinds: ReadonlySet<unknown> = new Set(Object.values(MultiRichOrderType));
const { FUTURES_LITE_PROP_TRADING_VIRTUAL, FUTURES_LITE_PROP_TRADING_REAL } = OneClickTerms.InvestmentFrom;

/** Checks whether pairs and orders belong to prop trading. */
export const MultiRichUtils = {
  /** Whether a pair can be traded with the demo currency (`mock`) or with real money (`real`). */
  isValidSymbol: ({ quote, tags }: Partial<ExchangeSymbol>, kind: MultiRichOrderType): boolean =>
    kind === MultiRichOrderType.mock
      ? isVirtualSymbol(quote ?? '')
      : (tags?.includes(propTradingSymbolTag) ?? false),
  isMultiRichType: (value: unknown): value is MultiRichOrderType => kinds.has(value),
  isRichOrder: (investmentFrom?: string): boolean =>
    investmentFrom === FUTURES_LITE_PROP_TRADING_VIRTUAL || investmentFrom === FUTURES_LITE_PROP_TRADING_REAL,
};
