/*
 * Shows the selected pairs as chips and reports every change of the selection to the parent,
 * without keeping a copy of its own. The remove button of a chip and the coin picker both end in
 * `onChange` with a complete list of keys, and the chips follow once the parent passes new
 * `pairs`. Pairs in maintenance stay selected, but their chips are marked.
 */
import Plus from 'lucide-react-native/icons/plus';
import X from 'lucide-react-native/icons/x';
import { Text, View } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { corner } from '@/base/theme/corner';
import { font } from '@/base/theme/font';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { MTG_QUOTE } from '@/bot/martingale/request';
import { CoinsInMaintenance } from '@/bot/screens/create/components/CoinsInMaintenance';
import { pickCoins } from '@/bot/screens/create/components/pickCoins';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { IconCoinMarket } from '@/component/icon/IconCoinMarket';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { useMaintainSymbolList } from '@/market/catalogue/maintenance/useMaintenance';

/**
 * Also caps the number of active coins in the advanced settings. With 10 pairs the add button
 * gives way to a note, so the user has to remove a coin before picking another.
 */
export const maxCoins = 10;

interface Props {
  /**
   * The order matters to the form, which loads its suggestions for the first pair.
   */
  pairs: readonly ExchangeSymbol[];
  /** Called with the keys of all selected pairs, such as "BTC/USDT". */
  onChange: (keys: readonly string[]) => void;
}

/** Selects the coins of a martingale. */
export const MTGMultiChangeCoinsView = ({ pairs, onChange }: Props) => {
  const style = useStyle(styles);
  const st = useStr();
  const { accent, secondary } = useTheme();
  const pairsInMaintenance = useMaintainSymbolList();
  // Derived from `pairs`, so a key that the form couldn't resolve to a pair is missing here, and
  // the next removal drops it from the form's draft too.
  const keys = pairs.map(({ symbol }) => symbol);
  const openCoinPicker = () =>
    pickCoins({ quote: MTG_QUOTE, chosen: keys, minCount: 2, maxCount: maxCoins }).subscribe(onChange);
  return (
    <View style={style.box}>
      <Text style={style.title}>{st('word_coins')}</Text>
      <View style={style.chips}>
        {pairs.map(({ symbol, base, baseDisplay }) => (
          <View key={symbol} style={[style.chip, pairsInMaintenance.includes(symbol) && style.stopped]}>
            <IconCoinMarket target={base} size={20} />
            <Text numberOfLines={1} style={style.name}>
              {baseDisplay}
            </Text>
            <TouchableOpacity
              role="button"
              aria-label={st('martingale_coin_remove', { coin: baseDisplay })}
              hitSlop={{ top: 6, bottom: 6, right: 4 }}
              // Can leave fewer than two coins, which the form reports.
              onPress={() => onChange(keys.filter((key) => key !== symbol))}
              style={style.remove}
            >
              <X size={16} color={secondary} />
            </TouchableOpacity>
          </View>
        ))}
        {pairs.length < maxCoins && (
          <TouchableOpacity role="button" onPress={openCoinPicker} style={[style.chip, style.add]}>
            <Plus size={16} color={accent} />
            <Text style={style.name}>{st('bot_create_coins')}</Text>
          </TouchableOpacity>
        )}
      </View>
      <CoinsInMaintenance keys={keys} />
      {pairs.length >= maxCoins && (
        <Text style={style.note}>{st('martingale_coins_full', { most: String(maxCoins) })}</Text>
      )}
    </View>
  );
};

/**
 * `chip` has padding at its start only, because the remove button fills its end. The add button
 * has none inside, so `add` brings its own `paddingEnd`, and has to follow `chip` in the style
 * array to replace its background.
 */
const styles = createStyles((t) => ({
  box: { gap: 8 },
  title: { ...font.body, fontWeight: '600', color: t.accent },
  chips: { flexDirection: 'row', flexWrap: 'wrap', gap: 8 },
  chip: {
    height: 44,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 6,
    paddingStart: 10,
    borderRadius: corner.control,
    backgroundColor: t.fill,
  },
  stopped: { borderWidth: 1, borderColor: t.error },
  add: { paddingEnd: 12, borderWidth: 1, borderColor: t.frame, backgroundColor: t.bg },
  name: { ...font.body, color: t.accent },
  remove: { width: 32, height: 44, alignItems: 'center', justifyContent: 'center' },
  note: { ...font.label, color: t.secondary },
}));
