import { MultiRichOrderType, MultiRichUtils } from '@/futures/propTrading/multiRich';
import { OneClickTerms } from '@/futures/terms/oneClick';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { VIRTUAL_CURRENCY } from '@/market/pair/virtualCurrency';
import { defaultFutureSymbol } from '@/market/selection/defaultSymbols';
import { INVEST_COIN } from '@/rewards/bonuses/bonuses';

/**
 * Source of the investment: the user's own balance, a bonus, or a prop-trading stage, in which the user trades with funds of the
 * exchange. `kind`: the stage uses the demo currency or real money. `left`: remaining funds of the stage.
 */
export type InvestmentSource =
  | { type: 'own' }
  | { type: 'bonus'; id: string; amount: string }
  | { type: 'propTrading'; kind: MultiRichOrderType; left: string };

export const ownBalance = { type: 'own' } as const satisfies InvestmentSource;

/** Identifies a source while its amounts change. */
export const keyOfSource = (source: InvestmentSource): string =>
  source.type === 'bonus' ? source.id : source.type;

/** Pair to show if the current one can't be traded with this source. */
export const pairForSource = (source: InvestmentSource): string =>
  source.type === 'propTrading' && source.kind === MultiRichOrderType.mock
    ? `BTC.PERP/${VIRTUAL_CURRENCY}`
    : defaultFutureSymbol.symbol;

/** Whether a pair can be traded with this source. */
export const canPayFor = (source: InvestmentSource, symbol: Partial<ExchangeSymbol>): boolean => {
  if (source.type === 'bonus') return symbol.quote === INVEST_COIN;
  // The tags of the default pair are unknown until the catalogue is loaded.
  if (source.type === 'own' || symbol.symbol === pairForSource(source)) return true;
  return MultiRichUtils.isValidSymbol(symbol, source.kind);
};

const maxBonusLeverage = 15;

/** Maximum leverage with this source. `max`: the limit of the pair. */
export const maxLeverageWith = ({ type }: InvestmentSource, max: number): number =>
  type === 'bonus' ? Math.min(maxBonusLeverage, max) : max;

/** Fields of the opening request. */
export const sourceFields = (source: InvestmentSource): { bonus_id?: string; investment_from?: string } => {
  if (source.type === 'bonus') return { bonus_id: source.id };
  if (source.type === 'own') return {};
  const { FUTURES_LITE_PROP_TRADING_REAL: real, FUTURES_LITE_PROP_TRADING_VIRTUAL: virtual } =
    OneClickTerms.InvestmentFrom;
  return { investment_from: source.kind === MultiRichOrderType.real ? real : virtual };
};
