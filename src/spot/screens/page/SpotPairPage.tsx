import type { LucideIcon } from 'lucide-react-native';
import ChevronDown from 'lucide-react-native/icons/chevron-down';
import type { ReactNode, Ref } from 'react';
import { type ScrollView, View, type ViewProps } from 'react-native';
import { navigate } from '@/base/route/navigation';
import { startTiming } from '@/base/route/navigationTiming';
import { font } from '@/base/theme/font';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { FormScroll } from '@/component/page/FormScroll';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { PairName } from '@/market/views/pair/PairName';
import { MarketNotice } from '@/market/views/placeholders/MarketNotice';
import { StreamNotice } from '@/market/views/placeholders/StreamNotice';

interface Props {
  symbol: ExchangeSymbol;
  /** Buttons next to the pair. */
  actions: readonly { label: string; Icon: LucideIcon; onPress: () => void }[];
  /** Shown below the pair. */
  notice?: ReactNode;
  /** Called with the layout of everything above the content. */
  onHeadLayout?: ViewProps['onLayout'];
  ref?: Ref<ScrollView>;
  children: ReactNode;
}

/** Page for the selected spot pair. A tap on its name opens the list of pairs. */
export const SpotPairPage = ({ symbol, actions, notice, onHeadLayout, ref, children }: Props) => {
  const style = useStyle(styles);
  const { accent } = useTheme();
  return (
    <>
      <FormScroll ref={ref} style={style.page} contentContainerStyle={style.content}>
        <View style={style.header} onLayout={onHeadLayout}>
          <View style={style.bar}>
            <View role="heading" aria-level={1} style={style.heading}>
              <TouchableOpacity
                role="button"
                aria-label={`${symbol.baseDisplay}/${symbol.quoteDisplay}`}
                onPress={() => {
                  // Measures how long the list takes to open.
                  startTiming();
                  // Opens the list of pairs with the same quote coin.
                  navigate('DynamicSymbolPicker', { menuType: 'spot_main', secondMenuId: symbol.quote });
                }}
                style={style.picker}
              >
                <PairName coin={symbol.baseDisplay} quote={symbol.quoteDisplay} coinStyle={style.pair} />
                <ChevronDown size={16} color={accent} />
              </TouchableOpacity>
            </View>
            {actions.map(({ label, Icon, onPress }) => (
              <TouchableOpacity key={label} aria-label={label} onPress={onPress} style={style.icon}>
                <Icon size={20} color={accent} />
              </TouchableOpacity>
            ))}
          </View>
          <MarketNotice symbol={symbol} isInset />
          {notice}
        </View>
        {children}
      </FormScroll>
      <StreamNotice />
    </>
  );
};

const styles = createStyles((t) => ({
  page: { flex: 1, backgroundColor: t.bg },
  content: { paddingHorizontal: 16, paddingBottom: 24, gap: 12 },
  header: { gap: 12 },
  // Aligns the last icon with the edge of the page.
  bar: { marginEnd: -12, flexDirection: 'row', alignItems: 'center' },
  heading: { flex: 1 },
  picker: { minHeight: 44, flexDirection: 'row', alignItems: 'center', gap: 4 },
  icon: { width: 44, height: 44, alignItems: 'center', justifyContent: 'center' },
  pair: font.title,
}));
