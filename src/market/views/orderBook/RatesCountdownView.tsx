/*
 * Shows one line with the funding text of a pair next to a title that opens the funding page.
 * `useFuturesIndex` gets the coins and whether the page is active, and `useFundingRateText` turns
 * its result into the text shown here.
 */
import { Text, View } from 'react-native';
import { usePageActive } from '@/base/activity/usePageActive';
import { navigate } from '@/base/route/navigation';
import { useStr } from '@/base/texts/translate';
import { createStyles, useStyle } from '@/base/theme/styles';
import { DottedUnderlineText } from '@/component/text/DottedUnderlineText';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { useFuturesIndex } from '@/market/quotation/useFuturesIndex';
import { useFundingRateText } from './useFundingRate';

/** Next funding rate of a perpetual, and the time until then. */
export const RatesCountdownView = ({ symbol }: { symbol: ExchangeSymbol }) => {
  const style = useStyle(styles);
  const st = useStr();
  const { base, quote } = symbol;
  // The inner hooks run first and unconditionally, which keeps their order stable between renders.
  const funding = useFundingRateText(symbol, useFuturesIndex({ base, quote, isActive: usePageActive() }));
  return (
    <View style={style.row}>
      <DottedUnderlineText
        value={st('order_book_funding')}
        onPress={() => navigate('FundingRatePage', { symbol, pair: symbol.symbol })}
        textStyle={style.title}
      />
      <Text numberOfLines={1} maxFontSizeMultiplier={1.1} style={style.figure}>
        {funding}
      </Text>
    </View>
  );
};

/**
 * The figure never shrinks. If it does not fit beside the title, it wraps below it, and the row
 * grows from its minimum of 15 to 30 at the default font size.
 */
const styles = createStyles((t) => ({
  row: {
    minHeight: 15,
    flexDirection: 'row',
    flexWrap: 'wrap',
    justifyContent: 'space-between',
    columnGap: 4,
  },
  title: { fontSize: 10, lineHeight: 15, color: t.secondary },
  figure: { flexShrink: 0, fontSize: 10, lineHeight: 15, fontVariant: ['tabular-nums'], color: t.accent },
}));
