/*
 * Lets the user switch between the spot, perpetual and coin-margined markets of a pair's coins.
 * The markets come from the symbol catalogue, are narrowed by `supportTypes` and become a group of
 * radio buttons. The selection isn't stored here: a tap hands the chosen symbol to
 * `changeSymbolInfo` from `ConfigContext`, and the checked button follows from the `symbolInfo`
 * that comes back as a property.
 */
import { useContext } from 'react';
import { type StyleProp, Text, View, type ViewStyle } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { corner } from '@/base/theme/corner';
import { createStyles, useStyle } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { TipButton } from '@/component/form/TipButton';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { useSymbolAll } from '@/market/catalogue/useSymbols';
import { ConfigContext } from '@/market/screens/coin/chart/ConfigContext';
import { displayCoinsOf } from '@/market/views/pair/displayCoinsOf';
import { type MarketKind, marketKindOf, marketsOf } from '@/market/views/pair/marketKinds';

interface Props {
  symbolInfo: ExchangeSymbol;
  /** Selectable markets. Defaults to all. */
  supportTypes?: readonly MarketKind[];
  style?: StyleProp<ViewStyle>;
}

/**
 * Translation keys by market kind. A new kind needs an entry here and in `explanations`, as both
 * are indexed with the kinds of the displayed options.
 */
const names = {
  spot: 'word_spot',
  perpetual: 'futures_perpetual_short',
  coinMargined: 'symbol.perp.coin.display',
} as const;
const explanations = {
  spot: 'coin_market_spot_about',
  perpetual: 'coin_market_perpetual_about',
  coinMargined: 'coin_market_coin_margined_about',
} as const;

/** Switches between the markets of a pair's coins. */
export const SubTitleSelector = ({ symbolInfo, supportTypes, style }: Props) => {
  const st = useStr();
  const ownStyle = useStyle(styles);
  const { changeSymbolInfo } = useContext(ConfigContext);
  const { symbolMap } = useSymbolAll();
  const current = marketKindOf(symbolInfo);
  // Without `supportTypes`, the optional call gives undefined and `?? true` keeps each market. An
  // empty list is different: it rejects them all, and nothing is rendered.
  const options = marketsOf(symbolInfo, symbolMap).filter(({ kind }) => supportTypes?.includes(kind) ?? true);
  // A single market leaves nothing to choose, so the tip button disappears too. This return has to
  // stay below the hooks, since the number of options can change between renders.
  if (options.length < 2) return null;
  const { coin } = displayCoinsOf(symbolInfo);
  return (
    <View style={[ownStyle.row, style]}>
      <View role="radiogroup" aria-label={st('coin_market_kinds')} style={ownStyle.row}>
        {options.map(({ kind, symbol }) => (
          <TouchableOpacity
            key={kind}
            role="radio"
            aria-checked={kind === current}
            hitSlop={{ top: 10, bottom: 10 }}
            onPress={() => changeSymbolInfo(symbol)}
            style={[ownStyle.kind, kind === current && ownStyle.selectedKind]}
          >
            <Text style={[ownStyle.name, kind === current && ownStyle.selectedName]}>{st(names[kind])}</Text>
          </TouchableOpacity>
        ))}
      </View>
      <TipButton
        about={st('coin_market_kinds')}
        tip={options.map(({ kind }) => st(explanations[kind], { coin })).join('\n\n')}
      />
    </View>
  );
};

const styles = createStyles((t) => ({
  row: { flexDirection: 'row', alignItems: 'center', gap: 4 },
  kind: { height: 24, justifyContent: 'center', paddingHorizontal: 8, borderRadius: corner.tag },
  selectedKind: { backgroundColor: t.fill },
  name: { fontSize: 12, color: t.secondary },
  selectedName: { fontWeight: '600', color: t.accent },
}));
