/*
 * Draws the top bar of a pair's page, and holds whether the panel with the coin's other markets is
 * open. A tap on the name toggles the panel, which is drawn in a portal under the bar. A choice
 * there closes it and goes to `changeSymbolInfo` of the surrounding context, so the bar shows
 * another pair only when it arrives as a new `symbol`.
 */
import Bell from 'lucide-react-native/icons/bell';
import ChevronDown from 'lucide-react-native/icons/chevron-down';
import { useContext, useState } from 'react';
import { Text, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { goBack, navigateTo } from '@/base/route/navigation';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { BackArrow } from '@/component/icon/arrows';
import { GlobalHairLineWidth } from '@/component/layout/lines';
import { Portal } from '@/component/overlay/Portal';
import { LeveragePill } from '@/futures/views/LeveragePill';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { ConfigContext } from '@/market/screens/coin/chart/ConfigContext';
import { displayNameOf } from '@/market/views/pair/displayCoinsOf';
import { marketKindOf } from '@/market/views/pair/marketKinds';
import { SymbolTags } from '@/market/views/pair/SymbolTags';
import { RelatedPanel } from './RelatedPanel';
import { SymbolPick } from './SymbolPick';

/**
 * Height of the bar without the safe area, which is added as a margin above it. The panel's upper
 * edge has to add both: with an inset of 47, it starts at 47 + 48 = 95.
 */
export const ngvBarHeight = 48;

interface Props {
  /**
   * The pair on display. It also decides whether the leverage is shown, which is left out for spot
   * pairs.
   */
  symbol: ExchangeSymbol;
  /** Other markets of the coin. */
  relatedSymbols: readonly ExchangeSymbol[];
  /**
   * If false, the name stays visible, but can't be tapped and has no arrow. `NgvBar` derives it
   * from the pair's symbol.
   */
  enableChangeSymbol: boolean;
}

/** Header of a pair's page. The pair's name opens a list of the coin's other markets, `SymbolPick` is the star for favourites. */
export const CoinMarketNav = ({ symbol, relatedSymbols, enableChangeSymbol }: Props) => {
  const st = useStr();
  const style = useStyle(styles);
  const { accent: iconColor } = useTheme();
  const { top } = useSafeAreaInsets();
  const { changeSymbolInfo } = useContext(ConfigContext);
  // The state lives here rather than in the panel, because the button needs it for
  // `aria-expanded`, and because unmounting the panel is what closes it.
  const [isOpen, setOpen] = useState(false);
  const pairName = displayNameOf(symbol);
  return (
    <View style={[style.bar, { marginTop: top }]}>
      <TouchableOpacity aria-label={st('common_back')} onPress={goBack} style={style.icon}>
        <BackArrow size={24} color={iconColor} />
      </TouchableOpacity>
      <TouchableOpacity
        aria-label={st('coin_market_others', { pair: pairName })}
        aria-expanded={isOpen}
        disabled={!enableChangeSymbol}
        onPress={() => setOpen(!isOpen)}
        style={style.pair}
      >
        <Text role="heading" aria-level={1} numberOfLines={1} style={style.name}>
          {pairName}
        </Text>
        <View style={style.tags}>
          <SymbolTags symbolInfo={symbol} />
          {marketKindOf(symbol) !== 'spot' && <LeveragePill symbol={symbol.symbol} />}
        </View>
        {enableChangeSymbol && <ChevronDown size={16} color={iconColor} />}
      </TouchableOpacity>
      <TouchableOpacity
        aria-label={st('coin_market_reminders')}
        // `pair` is for the page's address: a reload loses `symbol`.
        onPress={() => navigateTo('ReminderCreatePage', { symbol, pair: symbol.symbol })}
        style={style.icon}
      >
        <Bell size={16} color={iconColor} />
      </TouchableOpacity>
      <SymbolPick symbol={symbol} />
      {isOpen && (
        <Portal>
          <RelatedPanel
            symbols={relatedSymbols}
            top={top + ngvBarHeight}
            onSelect={(selectedSymbol) => {
              // The panel doesn't close itself after a choice. Without this call, it would keep
              // covering the page after the pair has changed.
              setOpen(false);
              changeSymbolInfo(selectedSymbol);
            }}
            onClose={() => setOpen(false)}
          />
        </Portal>
      )}
    </View>
  );
};

/**
 * The name's button gets the width that the three buttons of 44 pixels and the end padding leave:
 * 390 - 3 × 44 - 4 = 254 pixels in a window 390 wide. The name, tags and arrow share it.
 */
const styles = createStyles((t) => ({
  bar: {
    height: ngvBarHeight,
    flexDirection: 'row',
    alignItems: 'center',
    paddingEnd: 4,
    borderBottomWidth: GlobalHairLineWidth,
    borderBottomColor: t.divider,
    backgroundColor: t.bg,
  },
  icon: { width: 44, height: 44, alignItems: 'center', justifyContent: 'center' },
  pair: { flex: 1, height: 44, flexDirection: 'row', alignItems: 'center', gap: 4 },
  /** The tags shrink first, by a high factor, as even a fraction of a pixel would truncate the name. */
  tags: { flexShrink: 1e6, flexDirection: 'row', gap: 4, overflow: 'hidden' },
  name: { flexShrink: 1, ...font.large, fontWeight: '600', color: t.accent },
}));
