import { useIsLogin } from '@/account/state/accountHooks';
import { useNum } from '@/base/texts/numbers';
import { useStr } from '@/base/texts/translate';
import { GridFuturesTrend } from '@/base/trade/orderTypes';
import { useRecommendSlippage as useFuturesAdvice } from '@/futures/open/oneClick/useRecommendSlippage';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { openSlippageSheet } from '@/order/views/openSlippageSheet';
import { useRecommendSlippage as useSpotAdvice } from '@/spot/oneClick/spotSlippage';
import { ChoiceRow } from './ChoiceRow';

interface Props {
  symbol: Pick<ExchangeSymbol, 'base' | 'quote'>;
  /** Short grids sell their initial coins, others buy them. */
  trend: string;
  /** Fraction of the price; empty for no limit. */
  slippage: string;
  onChange: (slippage: string) => void;
}

/** Slippage limit for the market orders of a new grid. */
export const GridSlippageRow = ({ symbol: { base, quote }, trend, slippage, onChange }: Props) => {
  const st = useStr();
  const num = useNum();
  const isSignedIn = useIsLogin();
  const isShort = trend === GridFuturesTrend.short;
  // Each hook only returns a recommendation for pairs of its own market.
  const spot = useSpotAdvice({ base, quote, side: isShort ? 'SELL' : 'BUY' }, isSignedIn);
  const futures = useFuturesAdvice({ base, quote, trend: isShort ? 'short' : 'long' }, isSignedIn);
  return (
    <ChoiceRow
      title={st('slippage_limit')}
      value={slippage && num(slippage, { style: 'percent', precision: 2 })}
      onPress={() =>
        openSlippageSheet({
          slippage: slippage || '0',
          recommended: (spot.slippageData ?? futures.slippageData)?.slippage,
          onSave: (next) => {
            onChange(Number(next) ? next : '');
            // Closes the sheet.
            return true;
          },
        })
      }
    />
  );
};
