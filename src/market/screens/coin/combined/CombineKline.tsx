/*
 * Lets the user fill two slots with coins from a searchable list and hands both to `onSubmit`.
 * Tapping a slot makes it active, and tapping a coin puts it into the active slot, clears the
 * search and moves on to an empty slot. The choice lives in this component's state, so nothing is
 * reported until the user confirms.
 */
import { useState } from 'react';
import { Text, View } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { corner } from '@/base/theme/corner';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { CustomInput } from '@/component/form/CustomInput';
import { IconCoinMarket } from '@/component/icon/IconCoinMarket';
import { SheetContentWrap } from '@/component/sheet/SheetContentWrap';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { useSymbolAll } from '@/market/catalogue/useSymbols';

interface Props {
  /** Called with the USDT pairs of both coins in the selected order. */
  onSubmit: (symbols: ExchangeSymbol[]) => void;
  /**
   * Called by the cancel button. Selected coins are not passed on.
   */
  onClose: () => void;
}

/** Others can be found with the search field. */
const maxShown = 30;

/** Sheet for selecting two coins, to show the price of the first in the second. */
export const CombineKline = ({ onSubmit, onClose }: Props) => {
  const st = useStr();
  const style = useStyle(styles);
  // Each coin is represented by its USDT pair.
  const [coins, setCoins] = useState<(ExchangeSymbol | undefined)[]>([undefined, undefined]);
  // Slot that the next tapped coin goes into, replacing the one that is there: 0 for the coin
  // whose price is shown, 1 for the coin it is expressed in.
  const [activeIndex, setActiveIndex] = useState(0);
  const [text, setText] = useState('');
  // Keeps the order of the slots but not their positions: with only the second slot filled, its
  // coin is at index 0. Confirming is therefore disabled until there are two.
  const selectedCoins = coins.filter((coin) => coin !== undefined);
  // Selected coins are left out, so a coin can't be combined with itself. The search matches the
  // start of the displayed name, ignoring case and outer spaces; an empty search matches every
  // coin.
  const options = useSymbolAll()
    .spotSymbolData.symbols.filter(
      (symbol) =>
        symbol.quote === 'USDT' &&
        !symbol.isLeverage &&
        !selectedCoins.includes(symbol) &&
        symbol.baseDisplay.toUpperCase().startsWith(text.trim().toUpperCase()),
    )
    .slice(0, maxShown);
  // With both slots empty, tapping BTC gives [BTC, undefined], and slot 1 becomes active. Tapping
  // ETH then fills it; `indexOf` returns -1, which `Math.max` turns into 0, so a further tap would
  // replace BTC.
  const selectCoin = (symbol: ExchangeSymbol) => {
    // Computed once and used twice, because `coins` still holds the old selection until the next
    // render.
    const next = coins.map((coin, index) => (index === activeIndex ? symbol : coin));
    setCoins(next);
    setText('');
    // Continue with the coin that is still missing.
    setActiveIndex(Math.max(0, next.indexOf(undefined)));
  };
  return (
    <SheetContentWrap
      title={st('combine_title')}
      keyboardShouldPersistTaps="handled"
      cancelButton={st('kline_cancel')}
      onCancel={onClose}
      confirmButton={st('combine_show')}
      confirmDisabled={selectedCoins.length < 2}
      onConfirm={() => onSubmit(selectedCoins)}
      content={
        <View style={style.content}>
          <View role="radiogroup" aria-label={st('combine_title')} style={style.slots}>
            {coins.map((coin, index) => (
              <TouchableOpacity
                key={index === 0 ? 'base' : 'quote'}
                role="radio"
                aria-checked={index === activeIndex}
                onPress={() => setActiveIndex(index)}
                style={[style.slot, index === activeIndex && style.active]}
              >
                {coin && <IconCoinMarket target={coin.base} size="small" />}
                <Text style={[style.name, !coin && style.missing]}>
                  {coin?.baseDisplay ?? st(index === 0 ? 'combine_first' : 'combine_second')}
                </Text>
              </TouchableOpacity>
            ))}
          </View>
          <CustomInput label={st('combine_search')} value={text} onTextChanged={setText} />
          <View style={style.coins}>
            {options.map((symbol) => (
              <TouchableOpacity key={symbol.symbol} onPress={() => selectCoin(symbol)} style={style.coin}>
                <IconCoinMarket target={symbol.base} size="small" />
                <Text style={style.name}>{symbol.baseDisplay}</Text>
              </TouchableOpacity>
            ))}
          </View>
        </View>
      }
    />
  );
};

/**
 * A slot has a transparent border from the start, so its content doesn't shift when the border
 * gets its color. The width of a coin puts three in a row.
 */
const styles = createStyles((t) => ({
  content: { gap: 16 },
  slots: { flexDirection: 'row', gap: 12 },
  slot: {
    flex: 1,
    height: 48,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'center',
    gap: 8,
    borderRadius: corner.control,
    borderWidth: 1,
    borderColor: 'transparent',
    backgroundColor: t.fill,
  },
  active: { borderColor: t.accent },
  name: { ...font.body, color: t.accent },
  missing: { color: t.secondary },
  coins: { flexDirection: 'row', flexWrap: 'wrap' },
  coin: { width: '33.3%', height: 44, flexDirection: 'row', alignItems: 'center', gap: 8 },
}));
