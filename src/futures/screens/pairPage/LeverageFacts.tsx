import { usePageActive } from '@/base/activity/usePageActive';
import { useNum } from '@/base/texts/numbers';
import { useStr } from '@/base/texts/translate';
import { useLeverageTiers } from '@/futures/pair/leverageTiers';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { CoinDetailRow } from '@/market/views/pair/CoinDetailRow';

/** Maximum leverage and maintenance margin of a perpetual pair. */
export const LeverageFacts = ({ symbol }: { symbol: ExchangeSymbol }) => {
  const st = useStr();
  const num = useNum();
  const { data: tiers } = useLeverageTiers(symbol.symbol, usePageActive());
  // The last tier is the one of the smallest positions.
  const maintenance = tiers?.rows.at(-1)?.maintRate;
  return (
    <>
      <CoinDetailRow title={st('perp_max_leverage')}>{tiers ? `${tiers.maxLeverage}x` : '--'}</CoinDetailRow>
      <CoinDetailRow title={st('perp_maintenance')}>
        {maintenance ? num(maintenance, { style: 'percent', precision: 2 }) : '--'}
      </CoinDetailRow>
    </>
  );
};
