/*
 * Explains a partial liquidation: how much of an open position was liquidated, how much is left
 * and what it cost. The page takes a position id from its route, and Position looks it up in the
 * account's current assets. Depending on the result, it renders a loading or error view, the
 * details, or a message that the position is gone. The details add the fee from the position's
 * cashflows and a button to its orders.
 */
import ChevronDown from 'lucide-react-native/icons/chevron-down';
import ChevronUp from 'lucide-react-native/icons/chevron-up';
import { useState } from 'react';
import { ScrollView, Text, View } from 'react-native';
import { SignedInPage } from '@/account/views/SignedInPage';
import { usePageActive } from '@/base/activity/usePageActive';
import { navigate } from '@/base/route/navigation';
import { useParams } from '@/base/route/useParams';
import { useNum } from '@/base/texts/numbers';
import { useStr } from '@/base/texts/translate';
import { corner } from '@/base/theme/corner';
import { font } from '@/base/theme/font';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { VButton } from '@/component/button/VButton';
import { EmptyComponent } from '@/component/loading/EmptyComponent';
import { ListLoadingOrError } from '@/component/loading/ListLoadingOrError';
import { ParamsList } from '@/component/row/ParamsList';
import { TagView } from '@/component/text/TagView';
import type { FuturesPosition } from '@/futures/account/customAsset';
import { refreshAccountDetail, useCustomAssets } from '@/futures/account/futuresAccount';
import { usePositionCashflow } from '@/futures/records/cashflows';
import { WithFuturesAccount } from '@/futures/screens/account/WithFuturesAccount';
import { DemoTag } from '@/futures/screens/components/DemoTag';
import { SignedMoney } from '@/futures/screens/components/SignedMoney';
import { usePositionSideTag } from '@/futures/screens/components/usePositionSideTag';
import { useSymbolWithDefault } from '@/market/catalogue/useSymbolWithDefault';
import { PairName } from '@/market/views/pair/PairName';
import type { NumOptions } from '@/network/number/formatNumber';
import { SafeDecimal } from '@/network/number/SafeDecimal';

/**
 * Collapsed at first. The open state lives in this component, so expanding the text doesn't render
 * the figures above it again.
 */
const Explanation = () => {
  const st = useStr();
  const style = useStyle(styles);
  const { secondary } = useTheme();
  const [isOpen, setOpen] = useState(false);
  const Arrow = isOpen ? ChevronUp : ChevronDown;
  return (
    <View style={style.box}>
      <TouchableOpacity aria-expanded={isOpen} onPress={() => setOpen(!isOpen)} style={style.toggle}>
        <Text style={style.strong}>{st('liquidation_why')}</Text>
        <Arrow size={16} color={secondary} />
      </TouchableOpacity>
      {isOpen && <Text style={style.text}>{st('liquidation_why_text')}</Text>}
    </View>
  );
};

/**
 * Separate from Position because its hooks need the symbol and id of an existing position, and
 * hooks can't follow the early returns there.
 */
const Detail = ({ position }: { position: FuturesPosition }) => {
  const st = useStr();
  const num = useNum();
  const style = useStyle(styles);
  const { symbol, position_id, position_side, qty_liquidated, positionQuantity } = position;
  const pair = useSymbolWithDefault(symbol);
  // Asks for the cashflows of an open position, hence `isHistory: false`. The result is undefined
  // until they arrive and also if none has this type, and the fee then has no value. One entry can
  // hold amounts in several coins, which are listed one by one with the coin as key.
  const liquidationCost = usePositionCashflow({ position_id, isHistory: false }).data?.find(
    ({ type }) => type === 'liquidation',
  );
  const tag = usePositionSideTag(position_side);
  // Drops the sign, so a liquidated quantity of "-2" reads as 2 and a short position's size would
  // show without a minus. The side is left to the tag in the header.
  const quantity = (value: string, options?: NumOptions) =>
    `${num(new SafeDecimal(value).abs(), options)} ${pair.baseDisplay}`;
  // The liquidated quantity is rounded up so that it doesn't look smaller than it was; the
  // remaining one keeps the default format. The button passes only the id, without an ended
  // position as `order`, since this one is still open.
  return (
    <ScrollView contentContainerStyle={style.page}>
      <View style={style.header}>
        <PairName coin={pair.baseDisplay} quote={pair.quoteDisplay} coinStyle={style.name} />
        {tag && <TagView style={tag.isRise ? style.up : style.down}>{tag.text}</TagView>}
        <TagView style={style.down}>{st('order_state_partial_liquidation')}</TagView>
        <DemoTag symbol={symbol} quoteDisplay={pair.quoteDisplay} />
      </View>
      <ParamsList
        data={[
          {
            title: st('liquidation_qty'),
            value: quantity(qty_liquidated, { precision: pair.amount, rounding: 'up' }),
          },
          { title: st('liquidation_left'), value: quantity(positionQuantity) },
          {
            title: st('position_liquidation_fee'),
            value: liquidationCost?.coins.map(({ coin, amount }) => (
              <SignedMoney key={coin} amount={amount} coin={coin} />
            )),
          },
        ]}
      />
      <Explanation />
      <VButton
        text={st('history_position_orders')}
        onPress={() => navigate('HistoryPositionOrders', { position_id })}
      />
    </ScrollView>
  );
};

const Position = ({ id }: { id: string }) => {
  const st = useStr();
  const asset = useCustomAssets(usePageActive());
  // Has to precede the lookup, which needs the loaded assets. Otherwise a position that merely
  // hasn't loaded would be reported as gone.
  if (!asset) return <ListLoadingOrError onRetry={refreshAccountDetail} />;
  // The map follows the account, so a position can disappear while the page is open, for example
  // when it is closed. The page then switches from the details to the message below.
  const position = asset.positionIdMap[id];
  if (position) return <Detail position={position} />;
  return (
    <EmptyComponent
      drawing="clock"
      text={st('position_gone')}
      buttonText={st('futures_records_title')}
      onPress={() => navigate('FundAllTransactions')}
      style={{ paddingTop: 64, paddingHorizontal: 24 }}
    />
  );
};

/** The liquidated part of an open position, and the remaining one. */
export default function LiquidationDetail() {
  const st = useStr();
  // Both fallbacks keep the page from failing when it is opened without parameters, as Position
  // requires a string.
  const { position_id = '' } = useParams('LiquidationDetail') ?? {};
  // Position is a component of its own, so its hooks run only when the wrappers around it render
  // their children.
  return (
    <SignedInPage title={st('order_state_partial_liquidation')}>
      <WithFuturesAccount>
        <Position id={position_id} />
      </WithFuturesAccount>
    </SignedInPage>
  );
}

/**
 * `box` has no vertical padding: the toggle's minimum height gives the closed box its space, and
 * `text` adds its own below when open. `strong` may shrink, so a long heading wraps instead of
 * pushing the arrow out.
 */
const styles = createStyles((t) => ({
  page: { padding: 16, gap: 16 },
  header: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', gap: 8 },
  name: { ...font.title },
  up: { color: t.increase },
  down: { color: t.decrease },
  box: { paddingHorizontal: 12, borderRadius: corner.card, backgroundColor: t.bgSub },
  toggle: { minHeight: 44, flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between' },
  strong: { flexShrink: 1, ...font.body, fontWeight: '600', color: t.accent },
  text: { paddingBottom: 12, ...font.body, color: t.accentSub },
}));
