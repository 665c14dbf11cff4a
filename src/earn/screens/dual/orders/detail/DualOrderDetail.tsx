/*
 * Picks one of three views for an investment and puts the button for its current phase below it.
 * The payout decides first, then the phase, and whatever remains counts as unsettled. The views
 * only display the order: cancelling, redeeming and collecting start from the button, which comes
 * from `useOrderAction`.
 */
import { ScrollView, View } from 'react-native';
import { createStyles, useStyle } from '@/base/theme/styles';
import { VButton, VButtonType } from '@/component/button/VButton';
import { PageFooter } from '@/component/page/PageFooter';
import { phaseOf } from '@/earn/dual/orders/orderPhase';
import type { DualOrder } from '@/earn/dual/orders/orderTerms';
import { payoutOfOrder } from '@/earn/dual/orders/payouts';
import { useOrderAction } from '@/earn/screens/dual/orders/actions/useOrderAction';
import { CancelledOrder } from './CancelledOrder';
import { SettledOrder } from './SettledOrder';
import { UnsettledOrder } from './UnsettledOrder';

interface Props {
  order: DualOrder;
  /** The order is a round of a bot, so it has no actions of its own. */
  isRound?: boolean;
}

/** A single investment with its possible or actual payout, and the current action. */
export const DualOrderDetail = ({ order, isRound = false }: Props) => {
  const style = useStyle(styles);
  // Called for rounds too, since hooks can't be conditional; the button is left out below instead.
  // `SettledOrder` gives the reason for the payout, so collecting needs no explaining sheet.
  const action = useOrderAction(order, { isPayoutExplained: true });
  const renderOrder = () => {
    // A known payout takes precedence over the phase. An order that has ended without one
    // therefore reaches `UnsettledOrder`, which allows for that.
    if (payoutOfOrder(order)) return <SettledOrder order={order} isRound={isRound} />;
    if (phaseOf(order) === 'cancelled') return <CancelledOrder order={order} />;
    return <UnsettledOrder order={order} />;
  };
  return (
    <View style={style.page}>
      <ScrollView contentContainerStyle={style.content}>{renderOrder()}</ScrollView>
      {action && !isRound && (
        <PageFooter>
          <VButton
            type={action.isMain ? VButtonType.primary : VButtonType.default}
            text={action.text}
            loading={action.isBusy}
            onPress={action.onPress}
          />
        </PageFooter>
      )}
    </View>
  );
};

const styles = createStyles(() => ({
  page: { flex: 1 },
  content: { gap: 20, padding: 16, paddingBottom: 24 },
}));
