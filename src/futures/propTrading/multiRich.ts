import { isVirtualSymbol } from '@/futures/account/customAsset';
import { OneClickTerms } from '@/futures/terms/oneClick';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { propTradingSymbolTag } from '@/market/tags/ExchangeSymbolTags';
import { stringEnum } from '@/network/stringEnum';

// Trading with money that the exchange puts up: for practice first, then for real.

export const MultiRichOrderType = { mock: 'multi_rich_mock', real: 'multi_rich_real' } as const;
export type MultiRichOrderType = (typeof MultiRichOrderType)[keyof typeof MultiRichOrderType];

/** What the futures page is used for. */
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

/** Which pairs, forms and orders belong to it. */
export const MultiRichUtils = {
  isValidSymbol: ({ quote, tags }: Partial<ExchangeSymbol>, kind: MultiRichOrderType): boolean =>
    kind === MultiRichOrderType.mock
      ? isVirtualSymbol(quote ?? '')
      : (tags?.includes(propTradingSymbolTag) ?? false),
  isMultiRichType: (value: unknown): value is MultiRichOrderType => kinds.has(value),
  isRichOrder: (investmentFrom?: string): boolean =>
    investmentFrom === FUTURES_LITE_PROP_TRADING_VIRTUAL || investmentFrom === FUTURES_LITE_PROP_TRADING_REAL,
};
