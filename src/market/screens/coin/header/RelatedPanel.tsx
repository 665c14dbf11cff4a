import { useEffect, useEffectEvent, useRef } from 'react';
import { Pressable, ScrollView, useWindowDimensions, View } from 'react-native';
import { navigate } from '@/base/route/navigation';
import { useStr } from '@/base/texts/translate';
import { createStyles, useStyle } from '@/base/theme/styles';
import { LinkRow } from '@/component/row/LinkRow';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { SymbolElement } from '@/market/screens/search/coins/SymbolElement';
import { onBackButton } from '@/platform/page/backButton';
import { trapFocus } from '@/platform/page/trapFocus';

/** Lets the user select two coins, and opens the page with the price of one in the other. */
const compareCoins = async () => {
  const { CombineKlineShow } = await import('@/market/screens/coin/combined/CombineKlineShow');
  // The second argument is required, but its content isn't used.
  CombineKlineShow({ navigate }, {}).subscribe();
};

interface Props {
  symbols: readonly ExchangeSymbol[];
  /** Lower edge of the header, in pixels from the top. */
  top: number;
  /** Called on a tap on a market. Must also close the panel. */
  onSelect: (symbol: ExchangeSymbol) => void;
  onClose: () => void;
}

/** Panel below the header with the other markets of a coin. */
export const RelatedPanel = ({ symbols, top, onSelect, onClose }: Props) => {
  const st = useStr();
  const style = useStyle(styles);
  const { height } = useWindowDimensions();
  const container = useRef<View>(null);
  useEffect(() => trapFocus(container.current), []);
  const close = useEffectEvent(onClose);
  useEffect(
    () =>
      onBackButton(() => {
        close();
        // Otherwise, the button would also leave the page.
        return true;
      }),
    [],
  );
  return (
    <View
      ref={container}
      role="dialog"
      aria-modal
      aria-label={st('coin_market_kinds')}
      style={[style.container, { top }]}
    >
      <Pressable role="button" aria-label={st('common_close')} onPress={onClose} style={style.backdrop} />
      <View style={style.panel}>
        <ScrollView style={{ maxHeight: height * 0.6 }}>
          {symbols.map((symbol) => (
            <SymbolElement key={symbol.symbol} symbol={symbol} onClick={onSelect} />
          ))}
        </ScrollView>
        <LinkRow
          role="button"
          text={st('combine_title')}
          onPress={() => {
            onClose();
            void compareCoins();
          }}
          style={style.compare}
        />
      </View>
    </View>
  );
};

const styles = createStyles((t) => ({
  container: { position: 'absolute', start: 0, end: 0, bottom: 0 },
  backdrop: {
    position: 'absolute',
    inset: 0,
    backgroundColor: t.isDark ? 'rgba(0, 0, 0, 0.6)' : 'rgba(0, 0, 0, 0.3)',
  },
  panel: {
    overflow: 'hidden',
    paddingVertical: 8,
    borderBottomStartRadius: 20,
    borderBottomEndRadius: 20,
    backgroundColor: t.bg,
  },
  compare: { paddingHorizontal: 16 },
}));
