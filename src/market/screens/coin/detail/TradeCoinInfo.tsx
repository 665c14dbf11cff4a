/*
 * Draws the rows that describe a pair's coin. They combine three sources: the pair itself gives
 * the listing date, the order limits and the price step, the encyclopedia entry gives the name,
 * contract and description, and the ticker gives the price for the market cap. Rows without data
 * are left out, except for the name, which falls back to the displayed coin. The stock description
 * and the smallest order are components of their own, so their hooks run only for pairs that show
 * them.
 */
import Copy from 'lucide-react-native/icons/copy';
import { Text, View } from 'react-native';
import { usePageActive } from '@/base/activity/usePageActive';
import { useValueText } from '@/base/currency/shownValue';
import { useNum } from '@/base/texts/numbers';
import { useLocale, useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { copyText } from '@/component/toast/copyText';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { displayedDecimals } from '@/market/pair/displayedDecimals';
import { SymbolUtils } from '@/market/pair/SymbolUtils';
import { marketCapOf } from '@/market/screens/meme/list/memeTabs';
import { isUSStocksToken } from '@/market/tags/tagPredicates';
import { useCoinEncyclopedia } from '@/market/tags/useCoinEncyclopedia';
import { useUSStockTokenInfoByLang } from '@/market/tags/useUSStockTokenInfo';
import { useTicker } from '@/market/ticker/useTicker';
import { CoinDetailRow } from '@/market/views/pair/CoinDetailRow';
import { displayCoinsOf } from '@/market/views/pair/displayCoinsOf';
import { useDateFormatter } from '@/network/date/DateFormatter';

/** A coin's contract address with a button that copies it. */
const ContractAddress = ({ address }: { address: string }) => {
  // Only the visible text is shortened: an address of 42 characters shows its first 8 and last 8
  // around an ellipsis. The label and the copied text keep the whole address.
  const st = useStr();
  const style = useStyle(contractAddressStyles);
  const { secondary: color } = useTheme();
  return (
    <TouchableOpacity
      aria-label={st('coin_market_copy_contract', { address })}
      onPress={() => copyText(address, st('coin_market_copied'))}
      style={style.row}
    >
      <Text numberOfLines={1} ellipsizeMode="middle" style={style.text}>
        {`${address.slice(0, 8)}…${address.slice(-8)}`}
      </Text>
      <Copy size={16} color={color} />
    </TouchableOpacity>
  );
};

const contractAddressStyles = createStyles((t) => ({
  row: { minHeight: 44, flexShrink: 1, flexDirection: 'row', alignItems: 'center', gap: 8 },
  text: { flexShrink: 1, ...font.body, color: t.accent },
}));

/**
 * Returns only strings with content. An empty string becomes undefined as well, because `??` would
 * keep it and show an empty name or description instead of the fallback.
 */
const textOf = (value: unknown) => (typeof value === 'string' && value ? value : undefined);

/** Short description of the stock that a token represents. */
const StockDescription = ({ symbol }: { symbol: ExchangeSymbol }) => {
  const st = useStr();
  const locale = useLocale();
  const style = useStyle(styles);
  // The hook takes a list of pairs, so the single pair is wrapped in an array and its entry is the
  // first one. Until there is an entry, the component draws nothing.
  const { tokenInfoList } = useUSStockTokenInfoByLang({ locale, symbols: [symbol.symbol] });
  const stock = tokenInfoList[0];
  if (!stock) return null;
  return (
    <View style={style.stock}>
      <Text style={style.stockTitle}>{st('coin_market_stock', { name: stock.short_name })}</Text>
      <Text style={style.story}>{textOf(stock.description) ?? st('coin_market_stock_about')}</Text>
    </View>
  );
};

/** The minimum quantity or the minimum value of an order, whichever is higher at the current price. */
const MinOrder = ({ symbol }: { symbol: ExchangeSymbol }) => {
  const st = useStr();
  const num = useNum();
  const { base, quote, baseDisplay, quoteDisplay, limit } = symbol;
  // The price of the pair itself, in its quote coin, as it has to convert the minimum quantity
  // into the unit of the minimum value.
  const latest = useTicker({ base, quote, isActive: usePageActive() })?.latest;
  // A missing limit counts as 0, so that the comparison below doesn't turn into one with NaN. With
  // minimums of 0.0001 BTC and 5 USDT, a price of 60000 gives 6 > 5 and shows the quantity, while
  // 10000 gives 1 and shows the value. If both are equal, the value is shown.
  const [minQuantity = 0, minValue = 0] = [limit?.amount?.min, limit?.cost?.min];
  const minOrder =
    latest && Number(minQuantity) * latest > Number(minValue)
      ? num(minQuantity, { coin: baseDisplay })
      : num(minValue, { coin: quoteDisplay });
  // Without a price, `minOrder` holds the minimum value merely because the comparison was skipped.
  // The dashes replace it, as it's still unknown which of the two limits is higher.
  return <CoinDetailRow title={st('coin_market_least_order')}>{latest ? minOrder : '--'}</CoinDetailRow>;
};

/** Information about a pair's coin. */
export const TradeCoinInfo = ({ symbol }: { symbol: ExchangeSymbol }) => {
  const st = useStr();
  const num = useNum();
  const style = useStyle(styles);
  const { year_day } = useDateFormatter();
  const { coin } = displayCoinsOf(symbol);
  // Coin-margined pairs are written the other way round: "USDT.PERP/BTC". Other perpetuals keep ".PERP" here, which
  // `useCoinEncyclopedia` accepts.
  const base = SymbolUtils.isFuturesCMSymbol(symbol) ? symbol.quote : symbol.base;
  const isActive = usePageActive();
  const { data } = useCoinEncyclopedia({ base, isActive });
  // The market cap uses the coin's price in USDT, whatever the quote coin of the shown pair is.
  // The suffix is removed for this request only: "BTC.PERP" asks for BTC/USDT, while the
  // encyclopedia gets `base` unchanged.
  const ticker = useTicker({ base: base.replace('.PERP', ''), quote: 'USDT', isActive, interval: 1000 });
  const valueText = useValueText();
  // If undefined, this hides two rows: the market cap and the number of coins in circulation.
  const value = marketCapOf(data, ticker);
  const { online_at, limit } = symbol;
  // With 4 decimals, the step is written as `1e-4` and shown as 0.0001. The check below compares
  // with undefined, so 0 decimals still show a step of 1.
  const decimals = displayedDecimals(symbol);
  const story = textOf(data?.description);
  const contract = textOf(data?.contract_address);
  return (
    <View>
      {isUSStocksToken(symbol) && <StockDescription symbol={symbol} />}
      <CoinDetailRow title={st('word_coin')}>{textOf(data?.name) ?? coin}</CoinDetailRow>
      {contract && (
        <CoinDetailRow title={st('coin_market_contract')}>
          <ContractAddress address={contract} />
        </CoinDetailRow>
      )}
      {value !== undefined && (
        <>
          <CoinDetailRow title={st('word_market_cap')}>{valueText(value, { short: true })}</CoinDetailRow>
          <CoinDetailRow title={st('coin_market_pieces')}>
            {num(Number(data?.circulate), { short: true, coin })}
          </CoinDetailRow>
        </>
      )}
      {online_at !== undefined && (
        <CoinDetailRow title={st('coin_market_listed')}>{year_day(online_at)}</CoinDetailRow>
      )}
      {/* For perpetuals, the minimum order is on the tab about the contract. */}
      {symbol.isSpot !== false && limit?.cost?.min && <MinOrder symbol={symbol} />}
      {decimals !== undefined && (
        <CoinDetailRow title={st('coin_market_price_step')}>{num(`1e-${decimals}`)}</CoinDetailRow>
      )}
      {story && <Text style={[style.story, style.end]}>{story}</Text>}
    </View>
  );
};

/**
 * `story` serves both the stock's text and the coin's description, so a change affects both. The
 * colour of `stockTitle` is fixed, whereas the others follow the theme.
 */
const styles = createStyles((t) => ({
  story: { ...font.body, color: t.secondary },
  end: { paddingTop: 8 },
  stock: { gap: 4, paddingVertical: 12 },
  stockTitle: { ...font.body, fontWeight: '600', color: '#DF7D21' },
}));
