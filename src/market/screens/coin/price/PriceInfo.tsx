import { View } from 'react-native';
import { createStyles, useStyle } from '@/base/theme/styles';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import type { GridFuturesMode } from '@/market/pair/GridFuturesMode';
import type { MarketKind } from '@/market/views/pair/marketKinds';
import { SubTitleSelector } from './SubTitleSelector';
import { Ticker } from './Ticker';
import { TickerRate } from './TickerRate';

export const PriceInfoHeight = 80;

interface Props {
  symbolInfo: ExchangeSymbol;
  /** Markets that the user can switch to. Defaults to all. */
  supportTypes?: readonly MarketKind[];
  /** With `coin_m`, prices are displayed as 1 ÷ price. */
  mode?: GridFuturesMode;
}

/** Price, price change and market of a pair. */
export const PriceInfo = ({ symbolInfo, supportTypes, mode }: Props) => {
  const style = useStyle(styles);
  return (
    <View style={style.block}>
      <Ticker symbol={symbolInfo} mode={mode} />
      <View style={style.row}>
        <View style={style.change}>
          <TickerRate symbolInfo={symbolInfo} mode={mode} />
        </View>
        <SubTitleSelector symbolInfo={symbolInfo} supportTypes={supportTypes} />
      </View>
    </View>
  );
};

const styles = createStyles(() => ({
  block: { minHeight: PriceInfoHeight, justifyContent: 'center', gap: 4 },
  row: { minHeight: 24, flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', columnGap: 12 },
  /** Fits "+10.00%", so that the market selection doesn't move with the price. */
  change: { minWidth: 56 },
}));
