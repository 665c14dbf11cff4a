/*
 * Shows one pair's manual and one-click positions from two sources that load separately: the
 * account's position map and the one-click order list. Each source draws its cards as soon as it
 * has them, while the loading row stays until both are there. The empty notice and the total
 * profit wait for both, so neither is judged from half of the data.
 */
import { View } from 'react-native';
import { usePageActive } from '@/base/activity/usePageActive';
import { usePartOfUserValue } from '@/base/store/userValue';
import { useStr } from '@/base/texts/translate';
import { VButton } from '@/component/button/VButton';
import { StableRows } from '@/component/list/StableRows';
import { EmptyComponent } from '@/component/loading/EmptyComponent';
import { ListLoadingOrError } from '@/component/loading/ListLoadingOrError';
import { customAssets, refreshAccountDetail } from '@/futures/account/futuresAccount';
import { hasPosition } from '@/futures/oneClick/figures';
import { refreshActiveOrders } from '@/futures/oneClick/orderLists';
import { OpenPositionCard } from '@/futures/screens/oneClick/position/OpenPositionCard';
import { FuturePositionCard } from '@/futures/screens/positions/FuturePositionCard';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { displayNameOf } from '@/market/views/pair/displayCoinsOf';
import { PairProfit } from './PairProfit';
import { useOneClickPositionsOf } from './useOneClickPositionsOf';

/**
 * A retry asks for both sources, since the loading row doesn't tell which of them is still absent.
 */
const refetchPositions = () => {
  refreshAccountDetail();
  refreshActiveOrders();
};

interface Props {
  symbol: ExchangeSymbol;
  /** Opens the list of positions in all pairs. */
  onShowAll: () => void;
}

/** The user's manual and one-click positions in a perpetual pair. */
export const PairPositions = ({ symbol, onShowAll }: Props) => {
  const st = useStr();
  const isActive = usePageActive();
  const isAccountLoaded = usePartOfUserValue(customAssets, (account) => account !== undefined, isActive);
  // This is undefined both before the account loads and when the pair has no entry in the map, so
  // loading is read separately above.
  const manualPositions = usePartOfUserValue(
    customAssets,
    (account) => account?.positionMap[symbol.symbol],
    isActive,
  );
  // Includes orders that wait for their price, and have no position yet.
  const oneClick = useOneClickPositionsOf(symbol);
  // Orders still waiting for their price get a card below but are kept out of the count and the
  // total.
  const openOneClick = oneClick?.filter(hasPosition) ?? [];
  const isLoaded = isAccountLoaded && oneClick !== undefined;
  // A waiting order is enough to hide the empty notice, because its card is listed.
  const isEmpty = isLoaded && !manualPositions?.length && oneClick.length === 0;
  // One manual position and one waiting order give 1, so no total appears; a second open position
  // makes it 2.
  const openCount = (manualPositions?.length ?? 0) + openOneClick.length;
  return (
    <View>
      {!isLoaded && <ListLoadingOrError onRetry={refetchPositions} />}
      {isEmpty && (
        <EmptyComponent
          drawing="candles"
          text={st('futures_completely_isolated_nodata', { symbol: ` ${displayNameOf(symbol)} ` })}
          showImage={false}
          style={{ paddingVertical: 24 }}
        />
      )}
      {/* The card of a single position shows the same profit. */}
      {isLoaded && openCount > 1 && (
        <PairProfit
          symbol={symbol}
          manual={manualPositions ?? []}
          oneClick={openOneClick}
          isActive={isActive}
        />
      )}
      {manualPositions?.map(({ position_id }) => (
        <FuturePositionCard key={position_id} id={position_id} isActive={isActive} />
      ))}
      <StableRows>
        {oneClick?.map((order) => (
          <OpenPositionCard key={order.hm_order_id} order={order} isActive={isActive} />
        ))}
      </StableRows>
      <VButton text={st('pair_positions_all')} onPress={onShowAll} />
    </View>
  );
};
