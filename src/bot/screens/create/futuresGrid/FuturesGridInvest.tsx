import { View } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { createStyles, useStyle } from '@/base/theme/styles';
import type { BotFormProps } from '@/bot/create/BotKind';
import type { EstimatedSplit } from '@/bot/futuresGrid/estimatedSplit';
import { isPositive } from '@/bot/isPositive';
import { investmentDecimals } from '@/bot/orderSize/moneyDecimals';
import { InvestField } from '@/bot/screens/create/components/InvestField';
import { LinkRow } from '@/component/row/LinkRow';
import { useSymbolInfo } from '@/market/catalogue/useSymbols';
import { AvailableBalanceItem, SwapFromType } from '@/wallet/views/AvailableBalanceItem';
import { EstimatedUse } from './EstimatedUse';
import { showRecommendedGrids } from './RecommendedGrids';

interface Props extends Pick<BotFormProps, 'kind' | 'symbol' | 'funds' | 'onPick'> {
  invest: string;
  onChange: (text: string) => void;
  min: string;
  /** Error text of the investment. */
  problem: string | undefined;
  /** Estimate of how the investment is used. Undefined while unknown. */
  split: EstimatedSplit | undefined;
  isEstimating: boolean;
}

/** Investment of a new futures grid, with an estimate of its use. */
export const FuturesGridInvest = (props: Props) => {
  const { kind, symbol, funds, onPick, invest, onChange, min, problem, split, isEstimating } = props;
  const style = useStyle(styles);
  const st = useStr();
  // Pair to buy the invested coin with dollars.
  const dollarPair = useSymbolInfo(symbol.quote === 'USDT' ? undefined : `${symbol.quote}/USDT`);
  // The recommended grids trade other pairs, so they are only offered if the user can change the pair.
  const hasRecommendations = kind.key === 'future_grid_v4' && symbol.quote === 'USDT' && onPick !== undefined;
  return (
    <View style={style.money}>
      <InvestField
        value={invest}
        onChange={onChange}
        coin={symbol.quoteDisplay}
        precision={investmentDecimals(symbol)}
        available={funds?.quote}
        balanceRow={
          funds &&
          dollarPair && (
            <AvailableBalanceItem
              symbol={dollarPair}
              // For analytics only: all kinds of futures grids are reported under this name.
              from={SwapFromType.ai_hedging}
              available={funds.quote}
              quoteDisplay={symbol.quoteDisplay}
            />
          )
        }
        min={min}
        problem={problem}
      />
      {problem === undefined && <EstimatedUse split={split} isLoading={isEstimating} symbol={symbol} />}
      {hasRecommendations && isPositive(invest) && (
        <LinkRow
          role="button"
          text={st('futures_grid_recommended_open')}
          onPress={() => showRecommendedGrids(invest)}
        />
      )}
    </View>
  );
};

const styles = createStyles(() => ({
  money: { gap: 8 },
}));
