import { $st } from '@/base/texts/translate';
import { getCreateOrderRequest, verifyOrder } from '@/bot/arbitrage/request';
import type { BotFormProps } from '@/bot/create/BotKind';
import type { NewBot } from '@/bot/create/NewBot';
import { invalidFormError } from '@/bot/invalidFormError';
import { checkInvest } from '@/bot/screens/create/components/investProblem';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { SymbolDataProvider } from '@/market/catalogue/SymbolDataProvider';
import { latestPrice } from '@/market/ticker/latestPrice';
import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';
import type { ArbitrageDraft } from './arbitrageDraft';
import { arbitrageSummary } from './arbitrageSummary';
import type { Variant } from './arbitrageVariants';
import type { StartValues } from './liquidation';

interface BotContext extends Pick<BotFormProps, 'kind' | 'symbol' | 'funds'> {
  variant: Variant;
  perpetual: ExchangeSymbol;
  /** Names of the perpetual's coins in requests. */
  swap: { base: string; quote: string };
  /** Maximum investment, with the coin and decimals of investments. */
  investmentLimits: { max?: string; coin: string; precision: number };
  /** Formats the liquidation price. Undefined for bots without leverage. */
  liquidationText: (values: StartValues) => string | undefined;
}

interface CurrentValues {
  spotPrice: string;
  perpetualPrice: string;
  /** Balance when the user tapped the button. `NaN` if it was unknown. */
  balance: Numeric;
  /** Minimum investment at these prices. Empty if one of them is unknown. */
  minInvest: string;
}

/** Describes a new arbitrage bot for `start`, which checks it, asks the user to confirm the summary, and sends the request. */
export const arbitrageBot = (
  draft: ArbitrageDraft,
  { kind, symbol, funds, variant, perpetual, swap, investmentLimits, liquidationText }: BotContext,
): NewBot<ArbitrageDraft, CurrentValues> => ({
  typed: draft,
  // Called before each check. The functions below get these values together with the draft, as `form`.
  now: () => {
    const prices = {
      spotPrice: latestPrice(symbol) ?? '',
      perpetualPrice: latestPrice(perpetual) ?? '',
    };
    return {
      ...prices,
      balance: funds?.quote ?? Number.NaN,
      minInvest: variant.minInvestmentOf({ spot: symbol, perpetual, leverage: draft.leverage, ...prices }),
    };
  },
  build: (form) => {
    const { invest, minInvest, balance, leverage, loss, isSelling } = form;
    if (!minInvest) throw invalidFormError($st('grid_error_no_price'));
    checkInvest(invest, { ...investmentLimits, min: minInvest, available: balance });
    const request = getCreateOrderRequest({
      orderType: kind.type,
      spotSymbol: symbol,
      swapSymbol: swap,
      // The perpetual can have been delisted while the form was open.
      isValidSymbol: SymbolDataProvider.getSymbol(perpetual.symbol) !== undefined,
      invest,
      minInvest,
      balance,
      leverage,
      // A loss of 1% is sent as "-0.01".
      priceDiffLimit: loss && new SafeDecimal(loss).div(-100).toFixed(),
    });
    return { fsaParams: { ...request, ...(variant.earnsCoin && { auto_settlement: isSelling }) } };
  },
  checks: [() => verifyOrder({ spotSymbol: symbol, perpetual })],
  summary: (request, form) =>
    arbitrageSummary(request, { liquidation: liquidationText(form), price: form.perpetualPrice }),
});
