import { useVipLevel } from '@/account/vip/levels';
import { useTradeConfig } from '@/base/trade/tradeConfig';
import type { BotFormProps } from '@/bot/create/BotKind';
import { formTermsOf } from '@/bot/create/formTerms';
import { queryGridV3MaxCount } from '@/bot/grid/allowedCount';
import { useRequiredBalance } from '@/bot/grid/balance';
import { realMaxGridCount } from '@/bot/grid/count';
import { useFeeRate } from '@/bot/grid/feeRate';
import { GridTradingCalcProfitPerGrid as profitsPerGrid, profitPerGridText } from '@/bot/grid/profitPerGrid';
import { useMinInvest } from '@/bot/grid/useMinInvest';
import { loanGridLiquidationPrice } from '@/bot/loanGrid/loanGridForm';
import { usePriceAtRender } from '@/bot/screens/create/components/usePriceAtRender';
import { toNumberOrZero } from '@/network/answer/fields';
import type { SpotGridSettings } from './gridDraft';

/** Limits, estimated profit and liquidation price of a spot grid. */
export const useSpotGridEstimates = (
  grid: SpotGridSettings,
  { kind, symbol, funds }: Pick<BotFormProps, 'kind' | 'symbol' | 'funds'>,
) => {
  const { current: vipLevel } = useVipLevel();
  const config = useTradeConfig();
  const balances = { baseAvailable: funds?.base, quoteAvailable: funds?.quote };
  const feeRate = useFeeRate(symbol);
  // The first price is precise enough for the form. The request uses the current one.
  const currentPrice = usePriceAtRender(symbol);
  const form = { ...grid, ...balances, currentPrice, fee: feeRate };
  const minInvestment = useMinInvest(form, feeRate, { enabled: !grid.useAllCoins });
  const requiredBalance = useRequiredBalance(form);
  const canBeLiquidated = formTermsOf(kind.type).borrows !== undefined;
  const maxCountForUser = queryGridV3MaxCount(vipLevel, 'grid', config, kind.type);
  // Values that limit the number of levels: the price difference between two levels must cover the fees.
  const spacing = { ...grid, fee: toNumberOrZero(feeRate), precision: symbol.precision };
  return {
    balances,
    /** Empty while loading. */
    feeRate,
    /** The grid with the values above, for calculations. */
    form,
    minInvestment,
    requiredBalance,
    /** Profit per grid after fees, formatted. Empty while the fee rate is loading. */
    profit: feeRate && profitPerGridText(profitsPerGrid(grid, feeRate)),
    /** Only for grids with borrowed funds. */
    liquidation: canBeLiquidated ? loanGridLiquidationPrice(form) : undefined,
    spacing,
    /** Maximum number of levels for the user's VIP level. */
    maxCountForUser,
    /** Maximum number of levels for the range, which is at most the one for the user. */
    maxCountForRange: realMaxGridCount(spacing, maxCountForUser) ?? maxCountForUser,
  };
};
