/*
 * Renders one futures position as a tappable row, with the pair and its tags on the left and the
 * unrealized profit on the right. The position's symbol drives most of it: it yields the coin
 * names, the demo tag and the pair that a tap selects. The profit comes from a separate component,
 * which gets the whole position together with `isActive`. While amounts are hidden, that component
 * isn't mounted and a mask takes its place.
 */
import { Text, View } from 'react-native';
import { navigate } from '@/base/route/navigation';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { TagView } from '@/component/text/TagView';
import type { FuturesPosition } from '@/futures/account/customAsset';
import { DemoTag } from '@/futures/screens/components/DemoTag';
import { usePositionSideTag } from '@/futures/screens/components/usePositionSideTag';
import { UnrealizedProfit } from '@/futures/screens/positions/livePrices';
import { modeText } from '@/futures/share/modeText';
import { useSymbolWithDefault } from '@/market/catalogue/useSymbolWithDefault';
import { PairName } from '@/market/views/pair/PairName';
import { changeFuturesPageSymbol } from '@/order/tradePage';
import { useAmountFormatters } from '@/wallet/worth/accountCurrency';

interface Props {
  position: FuturesPosition;
  /** Whether the page is visible. Otherwise, the profit isn't updated. */
  isActive: boolean;
}

/** A position as one row. A tap opens the trade page of its pair. */
export const AssetsPositionItem = ({ position, isActive }: Props) => {
  const st = useStr();
  const style = useStyle(styles);
  // `hide` replaces any text by a mask while amounts are hidden.
  const { hide, isHidden } = useAmountFormatters();
  // `qty_liquidated` is compared as a number below, so "0" and "0.000" both hide the link to the
  // liquidation, while "0.5" shows it.
  const { symbol, position_id, position_side, qty_liquidated } = position;
  const { baseDisplay, quoteDisplay } = useSymbolWithDefault(symbol);
  // Can be missing, in which case the row has no side tag. `isRise` selects the colour.
  const tag = usePositionSideTag(position_side);
  // The link to the liquidation is a touchable inside the touchable row. The inner one takes the
  // tap, so the trade page doesn't open as well.
  return (
    <TouchableOpacity onPress={() => changeFuturesPageSymbol(symbol)} style={style.row}>
      <View style={style.names}>
        <PairName coin={baseDisplay} quote={quoteDisplay} />
        <View style={style.tags}>
          {tag && <TagView style={tag.isRise ? style.up : style.down}>{tag.text}</TagView>}
          <TagView>{modeText(position)}</TagView>
          <DemoTag symbol={symbol} quoteDisplay={quoteDisplay} />
        </View>
        {Number(qty_liquidated) !== 0 && (
          <TouchableOpacity hitSlop={12} onPress={() => navigate('LiquidationDetail', { position_id })}>
            <Text style={style.liquidated}>{st('order_state_partial_liquidation')}</Text>
          </TouchableOpacity>
        )}
      </View>
      {isHidden ? (
        <Text style={style.hidden}>{hide('')}</Text>
      ) : (
        <UnrealizedProfit position={position} isActive={isActive} />
      )}
    </TouchableOpacity>
  );
};

/**
 * `names` may shrink and `tags` may wrap, so a long pair name or many tags make the row higher
 * than its minimum instead of pushing out the profit.
 */
const styles = createStyles((t) => ({
  row: {
    minHeight: 64,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'space-between',
    gap: 12,
    paddingHorizontal: 16,
    paddingVertical: 8,
  },
  names: { flexShrink: 1, alignItems: 'flex-start', gap: 4 },
  tags: { flexDirection: 'row', flexWrap: 'wrap', gap: 4 },
  up: { color: t.increase },
  down: { color: t.decrease },
  liquidated: { ...font.label, color: t.decrease, textDecorationLine: 'underline' },
  hidden: { ...font.body, fontWeight: '600', color: t.accent },
}));
