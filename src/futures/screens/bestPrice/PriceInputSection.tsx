import { type ComponentProps, useId } from 'react';
import { Text, View } from 'react-native';
import { useNum } from '@/base/texts/numbers';
import { useStr } from '@/base/texts/translate';
import { corner } from '@/base/theme/corner';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { TapGuard } from '@/component/button/TapGuard';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { DismissibleGuide } from '@/futures/screens/components/DismissibleGuide';
import { getBBOPrice } from '@/futures/terms/bboTiers';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { displayedDecimals } from '@/market/pair/displayedDecimals';
import { priceFormat } from '@/market/pair/priceFormat';
import { useOrderBookPriceOnClick } from '@/market/views/orderBook/useOrderBookPriceOnClick';
import { PriceInput } from '@/market/views/pair/pairInputs';
import { toPadded } from '@/network/number/formatNumber';
import type { CustomOrderSide } from '@/order/terms';
import { BBOTierDropdown } from './BBOTierDropdown';
import { type BBOState, useLiveBook } from './useBBOState';

interface RowProps {
  symbol: ExchangeSymbol;
  side: CustomOrderSide;
  bboState: BBOState;
}

/** Replaces the price field: shows the selected order book level and its current price. BBO: best bid and offer. */
const BBOTierRow = ({ symbol, side, bboState }: RowProps) => {
  const style = useStyle(styles);
  const num = useNum();
  const book = useLiveBook(symbol);
  const price = book && getBBOPrice(side, bboState.tier, book);
  return (
    <View style={style.tier}>
      <BBOTierDropdown bboState={bboState}>
        <Text numberOfLines={1} style={style.price}>
          {num(price, priceFormat(symbol))}
        </Text>
      </BBOTierDropdown>
    </View>
  );
};

/** The price of a limit order: typed, tapped in the order book, or taken from one of its levels. */
export const PriceInputSection = ({
  bboState,
  side,
  ...input
}: RowProps & ComponentProps<typeof PriceInput>) => {
  const st = useStr();
  const style = useStyle(styles);
  const { isOffered, isOn } = bboState;
  // The price field takes prices that the user taps in the order book. While `BBOTierRow` replaces the field, this brings it back
  // with the tapped price. `isDefault`: works without a focused field, as there is none.
  useOrderBookPriceOnClick({
    id: useId(),
    setPrice: (price) => {
      bboState.change({ isOn: false });
      input.onTextChanged(toPadded(price, input.precision ?? displayedDecimals(input.symbol)));
    },
    isDefault: true,
    enabled: isOn,
  });
  return (
    <>
      <View style={style.row}>
        <View style={style.field}>
          {isOn ? (
            <BBOTierRow symbol={input.symbol} side={side} bboState={bboState} />
          ) : (
            // Without `suffix`, the coin's name, there is room for the button beside the field. Don't render two different fields
            // for this: the typed text would be lost when the button appears.
            <PriceInput {...input} {...(isOffered && { suffix: undefined })} />
          )}
        </View>
        {isOffered && (
          <TapGuard>
            <TouchableOpacity
              aria-label={st('bbo_title')}
              aria-pressed={isOn}
              onPress={() => bboState.change({ isOn: !isOn })}
              style={[style.button, isOn && style.on]}
            >
              <Text maxFontSizeMultiplier={1.2} style={[style.name, isOn && style.nameOn]}>
                {st('bbo_short')}
              </Text>
            </TouchableOpacity>
          </TapGuard>
        )}
      </View>
      <DismissibleGuide name="bestPriceExplained" text={st('bbo_guide')} isDue={isOffered} />
    </>
  );
};

const styles = createStyles((t) => ({
  row: { flexDirection: 'row', gap: 8 },
  field: { flex: 1, minWidth: 0 },
  tier: {
    height: 44,
    alignItems: 'flex-start',
    justifyContent: 'center',
    paddingHorizontal: 8,
    borderRadius: corner.control,
    borderWidth: 1,
    borderColor: t.accent,
    backgroundColor: t.fill,
  },
  price: { ...font.label, color: t.secondary, fontVariant: ['tabular-nums'] },
  button: {
    width: 48,
    height: 44,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: corner.control,
    borderWidth: 1,
    borderColor: t.fill,
    backgroundColor: t.fill,
  },
  on: { borderColor: t.accent },
  name: { ...font.label, color: t.secondary },
  nameOn: { fontWeight: '600', color: t.accent },
}));
