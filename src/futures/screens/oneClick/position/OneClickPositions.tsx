import { type ReactNode, useEffect, useState } from 'react';
import { Text, View } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { useBusy } from '@/change/busy';
import { VButton } from '@/component/button/VButton';
import { useLoadTimeout } from '@/component/hooks/useLoadTimeout';
import { StableRows } from '@/component/list/StableRows';
import { EmptyComponent } from '@/component/loading/EmptyComponent';
import { labelWithCount } from '@/component/tabs/labelWithCount';
import { SliderTopBar } from '@/component/tabs/SliderTopBar';
import { hasPosition } from '@/futures/oneClick/figures';
import { marketStepOf } from '@/futures/oneClick/marketStep';
import type { OneClickOrder } from '@/futures/oneClick/OneClickOrder';
import { refreshActiveOrders, useActiveOrderList } from '@/futures/oneClick/orderLists';
import { usePropTradingMonitor } from '@/futures/propTrading/usePropTradingMonitor';
import { allOneClickLockKey, closeAllOneClick } from '@/futures/screens/close/closeAllOneClick';
import { ListPlaceholder } from '@/futures/screens/components/ListPlaceholder';
import { useHasFuturesAccount } from '@/futures/screens/components/useHasFuturesAccount';
import { positionOpened$ } from '@/futures/screens/oneClick/positionOpened';
import { OneClickHistory } from '@/futures/screens/oneClick/progress/OneClickHistory';
import { EndedPositionCard, useEndedSinceOpening } from './EndedPositionCard';
import { OneClickCard } from './OneClickCard';
import { PositionsProfit } from './PositionsProfit';

/** False while a market order of the position is still being filled. */
const isOpenPosition = (order: OneClickOrder) => hasPosition(order) && !marketStepOf(order);

interface RunningProps {
  orders?: readonly OneClickOrder[];
  /** Positions that an exit or the exchange has closed since the page was opened. Undefined while loading. */
  ended: ReturnType<typeof useEndedSinceOpening>;
  isActive: boolean;
}

const Running = ({ orders, ended, isActive }: RunningProps) => {
  const st = useStr();
  const style = useStyle(styles);
  const isClosing = useBusy(allOneClickLockKey);
  if (!orders) return <ListPlaceholder onRetry={refreshActiveOrders} />;
  if (!orders.length && ended?.length === 0)
    return <EmptyComponent text={st('one_click_none')} showImage={false} style={style.empty} />;
  const openPositions = orders.filter(isOpenPosition);
  return (
    <>
      {openPositions.length > 1 && (
        <View style={style.totalRow}>
          <PositionsProfit orders={openPositions} isActive={isActive} />
          <VButton
            text={st('close_all')}
            loading={isClosing}
            onPress={() => void closeAllOneClick(openPositions)}
            style={style.all}
            textStyle={style.allText}
          />
        </View>
      )}
      <StableRows>
        {ended?.map((order) => (
          <EndedPositionCard key={order.hm_order_id} order={order} isActive={isActive} />
        ))}
        {orders.map(({ hm_order_id }) => (
          <OneClickCard key={hm_order_id} id={hm_order_id} isActive={isActive} />
        ))}
      </StableRows>
    </>
  );
};

/**
 * Hides the section while the positions load, unless that takes long. Most users have none, so the section would appear for a
 * moment and vanish again.
 */
const DelayedSection = ({ children }: { children: ReactNode }) => (useLoadTimeout().isLate ? children : null);

/** Whether the user has a position, or had one since the page was opened. */
const useHadPositions = (orders: readonly OneClickOrder[] | undefined, hasAccount: boolean): boolean => {
  const [hadPositions, setHadPositions] = useState(false);
  const hasOrHadPositions = hasAccount && (hadPositions || Boolean(orders?.length));
  if (hasOrHadPositions !== hadPositions) setHadPositions(hasOrHadPositions);
  return hasOrHadPositions;
};

interface Props {
  /** The one-click form is selected: the list is shown even if it is empty. */
  isOneClick: boolean;
  /** The page is visible. Positions and prices are updated only then. */
  isActive: boolean;
}

/**
 * Section of the futures page with the user's one-click positions: futures positions with their own margin, which the server
 * manages as one order each, from the opening to the end.
 */
export const OneClickPositions = ({ isOneClick, isActive }: Props) => {
  const st = useStr();
  const style = useStyle(styles);
  const hasAccount = useHasFuturesAccount();
  // `undefined`: of all kinds, also waiting ones.
  const orders = useActiveOrderList(undefined, isActive && hasAccount);
  const ended = useEndedSinceOpening(orders, isActive);
  // Sends an analytics event for larger losses of users who trade with the exchange's funds.
  usePropTradingMonitor(isActive && hasAccount);
  const [index, setIndex] = useState(0);
  useEffect(() => {
    // Shows the tab of open positions, which includes the new one.
    const subscription = positionOpened$.subscribe(() => setIndex(0));
    return () => subscription.unsubscribe();
  }, []);
  const hadPositions = useHadPositions(orders, hasAccount);
  if (!hasAccount) return null;
  const section = (
    <View style={style.section}>
      <Text role="heading" style={style.title}>
        {st('one_click_positions')}
      </Text>
      <SliderTopBar
        items={[
          { title: labelWithCount(st('one_click_running'), orders?.length) },
          { title: st('word_history') },
        ]}
        index={index}
        onSelected={setIndex}
      />
      {index === 0 ? <Running orders={orders} ended={ended} isActive={isActive} /> : <OneClickHistory />}
    </View>
  );
  if (isOneClick) return section;
  // Without the one-click form, only users with such positions see the section. It stays after they have closed the last one, as its
  // record is in the history.
  if (!orders) return <DelayedSection>{section}</DelayedSection>;
  const isEmpty = !hadPositions && ended?.length === 0;
  return isEmpty ? null : section;
};

const styles = createStyles((t) => ({
  section: { paddingHorizontal: 16, paddingTop: 12, gap: 4 },
  title: { ...font.large, fontWeight: '600', color: t.accent },
  empty: { paddingVertical: 24 },
  totalRow: {
    marginTop: 8,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'space-between',
    gap: 12,
  },
  all: { minHeight: 32, height: 32, paddingHorizontal: 12 },
  allText: { fontSize: 12 },
}));
