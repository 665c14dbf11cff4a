import { useState } from 'react';
import { View } from 'react-native';
import { useLoadTimeout } from '@/component/hooks/useLoadTimeout';
import { SkeletonRows } from '@/component/list/SkeletonRows';
import { useActiveOrderList } from '@/futures/oneClick/orderLists';
import { futuresOrderLockKey } from '@/futures/open/manual/createFutureOrder';
import { openingLockKey } from '@/futures/open/oneClick/openOneClick';
import { useHasFuturesAccount } from '@/futures/screens/components/useHasFuturesAccount';
import { OneClickPositions } from '@/futures/screens/oneClick/position/OneClickPositions';
import { useIsOneClick } from '@/futures/screens/oneClick/useIsOneClick';
import { PositionsPanel } from '@/futures/screens/positions/PositionsPanel';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { UnansweredOrderNotice } from '@/order/views/UnansweredOrderNotice';

const noticeStyle = { marginHorizontal: 16 };

/** Milliseconds that the manual positions wait for the one-click positions above them. */
const waitLimit = 3000;

/**
 * Placement of the one-click positions: above the manual ones, or below if they load much later. Undefined until decided.
 * `isOneClick`: the pair has the one-click form, so they are always above.
 */
const useOneClickPlacement = (isOneClick: boolean, isActive: boolean): 'above' | 'below' | undefined => {
  const hasAccount = useHasFuturesAccount();
  const isKnown = useActiveOrderList(undefined, isActive && hasAccount) !== undefined;
  const { isLate } = useLoadTimeout(waitLimit);
  const [placement, setPlacement] = useState<'above' | 'below'>();
  if (!placement && (isKnown || isLate)) setPlacement(isKnown ? 'above' : 'below');
  return isOneClick || !hasAccount ? 'above' : placement;
};

interface Props {
  symbol: ExchangeSymbol;
  isActive: boolean;
  /** Receives the vertical offset of the manual positions, to which links to the page can scroll. */
  onPlace: (y: number) => void;
}

/** One-click and manual positions of the user. Late data never moves what is already visible. */
export const TradePagePositions = ({ symbol, isActive, onPlace }: Props) => {
  /** The pair has the one-click form, so the one-click positions come first. */
  const isOneClick = useIsOneClick(symbol);
  const placement = useOneClickPlacement(isOneClick, isActive);
  if (!placement) return <SkeletonRows hasIcons={false} count={3} />;
  const oneClick = (
    <>
      <UnansweredOrderNotice lockKey={openingLockKey(symbol.symbol)} style={noticeStyle} />
      <OneClickPositions isOneClick={isOneClick} isActive={isActive} />
    </>
  );
  return (
    <>
      {placement === 'above' && oneClick}
      <View onLayout={({ nativeEvent }) => onPlace(nativeEvent.layout.y)}>
        <UnansweredOrderNotice lockKey={futuresOrderLockKey(symbol.symbol)} style={noticeStyle} />
        <PositionsPanel symbol={symbol.symbol} isActive={isActive} isOneClick={isOneClick} />
      </View>
      {placement === 'below' && oneClick}
    </>
  );
};
