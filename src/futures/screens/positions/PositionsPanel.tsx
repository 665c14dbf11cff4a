import { View } from 'react-native';
import { useIsLogin } from '@/account/state/accountHooks';
import { accountInfo } from '@/account/state/accountInfo';
import { usePartOfUserValue } from '@/base/store/userValue';
import { useSlice } from '@/base/store/useSlice';
import { useStr } from '@/base/texts/translate';
import { createStyles, useStyle } from '@/base/theme/styles';
import { SkeletonRows } from '@/component/list/SkeletonRows';
import { EmptyComponent } from '@/component/loading/EmptyComponent';
import { labelWithCount } from '@/component/tabs/labelWithCount';
import { SliderTopBar } from '@/component/tabs/SliderTopBar';
import { customAssets } from '@/futures/account/futuresAccount';
import { useOrderStateChanged } from '@/futures/orders/useOrderStateChanged';
import { OpenOrders, useOrderCounts } from '@/futures/screens/orders/OpenOrders';
import { History } from '@/futures/screens/records/History';
import { SetAppPreferences, useAppPreferences } from '@/order/choices/appPreferences';
import { DELEGATE_LIST_SOURCE_TYPES as openOrderLists } from '@/order/choices/futuresLists';
import { LiquidationTipsBar } from './LiquidationTipsBar';
import { PositionList } from './PositionList';

interface Props {
  /** The pair of the page. Its positions are listed first. */
  symbol: string;
  /** Whether the page is visible. */
  isActive?: boolean;
  /** The page shows the one-click form. It is paid from the spot account, so the futures account needs no deposit. */
  isOneClick?: boolean;
}

interface TabsProps {
  index: number;
  isActive: boolean;
}

const Tabs = ({ index, isActive }: TabsProps) => {
  const st = useStr();
  const positionCount = usePartOfUserValue(
    customAssets,
    (asset) => asset && Object.keys(asset.positionIdMap).length,
    isActive,
  );
  const counts = useOrderCounts(isActive);
  // Kinds that are still loading count as 0.
  const orderCount = Object.values(counts).reduce((sum = 0, count = 0) => sum + count, 0);
  /** Opens the tab of open orders, with the first list that isn't empty. If all are, `current_orders` opens its default list. */
  const selectOrderList = () =>
    SetAppPreferences('futuresListTab', openOrderLists.find((kind) => counts[kind]) ?? 'current_orders');
  return (
    <SliderTopBar
      items={[
        { title: labelWithCount(st('panel_positions'), positionCount) },
        { title: labelWithCount(st('panel_orders'), orderCount) },
        { title: st('word_history') },
      ]}
      index={index}
      onSelected={(next) => {
        if (next === index) return;
        if (next === 1) selectOrderList();
        else SetAppPreferences('futuresListTab', next === 2 ? 'history' : 'positions');
      }}
    />
  );
};

/**
 * Index of the tab that contains a list. The preference `futuresListTab` stores the list instead of the tab, as the tab of open
 * orders has several: limit orders, trigger orders and so on.
 */
const tabIndexOf = (list: string) => {
  if (list === 'history') return 2;
  const isOrderList = list === 'current_orders' || openOrderLists.some((kind) => kind === list);
  return isOrderList ? 1 : 0;
};

/** Positions, open orders and history, below the form of the futures page. */
export const PositionsPanel = ({ symbol, isActive = true, isOneClick }: Props) => {
  const st = useStr();
  const style = useStyle(styles);
  const isLogin = useIsLogin();
  const index = tabIndexOf(useAppPreferences('futuresListTab'));
  const hasAccount = useSlice(accountInfo).isEnableManualAccount;
  // Shows a message when the exchange reduces or ends an order.
  useOrderStateChanged(isActive && isLogin && hasAccount === true);
  // The form above has the buttons for signing in and opening an account.
  if (!isLogin) return <EmptyComponent drawing="person" text={st('sf_not_login')} style={style.empty} />;
  if (hasAccount === undefined) return <SkeletonRows hasIcons={false} count={3} />;
  if (!hasAccount)
    return <EmptyComponent drawing="candles" text={st('list_footer_no_position_data')} style={style.empty} />;
  return (
    <View style={style.panel}>
      <LiquidationTipsBar isActive={isActive} />
      <Tabs index={index} isActive={isActive} />
      {index === 0 && <PositionList symbol={symbol} isActive={isActive} isOneClick={isOneClick} />}
      {index === 1 && <OpenOrders symbol={symbol} isActive={isActive} />}
      {index === 2 && <History symbol={symbol} isActive={isActive} />}
    </View>
  );
};

const styles = createStyles(() => ({
  panel: { paddingHorizontal: 16, paddingVertical: 12 },
  empty: { paddingVertical: 32 },
}));
