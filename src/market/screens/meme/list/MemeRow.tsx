import { Text, View } from 'react-native';
import { useValueText } from '@/base/currency/shownValue';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { IconCoinMarket } from '@/component/icon/IconCoinMarket';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { RightColumn } from '@/market/screens/list/row/RightColumn';
import { openMemeTrade } from '@/market/screens/meme/openMemeTrade';
import type { CoinEncyclopedia } from '@/market/tags/coinInformation';
import { useRowTicker } from '@/market/ticker/useDisplayedTicker';
import { PriceText } from '@/market/views/pair/PriceText';
import { SymbolName } from '@/market/views/pair/SymbolName';
import { VolumeText } from '@/market/views/pair/VolumeText';
import { marketCapOf } from './memeTabs';

interface Props {
  symbol: ExchangeSymbol;
  /** Whether the row is visible. Prices are updated only then. */
  isLive: boolean;
  coin?: CoinEncyclopedia;
  /** Name of the stock, for tokens of stocks. */
  shortName?: string;
  /** Shows the market capitalization instead of the volume. */
  showCap: boolean;
  /** Labels the market capitalization, for columns with another title. */
  isCapNamed: boolean;
  /** Shows the listing date instead of the price change. */
  showOnlineAt: boolean;
}

/** Row with the live prices of a meme coin. Opens its quick-trade page. */
export const MemeRow = ({ symbol, isLive, coin, shortName, showCap, isCapNamed, showOnlineAt }: Props) => {
  const st = useStr();
  const style = useStyle(styles);
  const valueText = useValueText();
  const ticker = useRowTicker(symbol, isLive);
  return (
    <TouchableOpacity onPress={() => openMemeTrade(symbol)} style={style.row}>
      <IconCoinMarket target={symbol.base} size={24} />
      <View style={style.names}>
        <SymbolName symbol={symbol} />
        {shortName !== undefined && (
          <Text numberOfLines={1} style={style.caption}>
            {shortName}
          </Text>
        )}
        {showCap ? (
          <Text numberOfLines={1} style={style.caption}>
            {valueText(marketCapOf(coin, ticker), { short: true })}
            {isCapNamed && ` ${st('word_market_cap')}`}
          </Text>
        ) : (
          <VolumeText ticker={ticker} />
        )}
      </View>
      <PriceText symbol={symbol} ticker={ticker} />
      <RightColumn
        item={symbol}
        visible={isLive}
        change={ticker?.changePercent}
        column={showOnlineAt ? 'onlineAt' : 'changed'}
        // Shows the price change of stock tokens even while their market is closed.
        disableUSStockTokenNewDisplay
      />
    </TouchableOpacity>
  );
};

const styles = createStyles((t) => ({
  row: { minHeight: 60, flexDirection: 'row', alignItems: 'center', gap: 8, paddingHorizontal: 16 },
  names: { flex: 1, gap: 2 },
  caption: { ...font.tag, fontVariant: ['tabular-nums'], color: t.secondary },
}));
