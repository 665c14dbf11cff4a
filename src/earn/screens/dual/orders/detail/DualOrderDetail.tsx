import { ScrollView, View } from 'react-native';
import { createStyles, useStyle } from '@/base/theme/styles';
import { VButton, VButtonType } from '@/component/button/VButton';
import { PageFooter } from '@/component/page/PageFooter';
import { payoutOfOrder } from '@/earn/dual/orders/payouts';
import type { DualOrder } from '@/earn/dual/terms';
import { useOrderAction } from '@/earn/screens/dual/orders/actions/useOrderAction';
import { RunningOrder } from './RunningOrder';
import { SettledOrder } from './SettledOrder';

interface Props {
  order: DualOrder;
  /** The order is a round of a bot, so it has no actions of its own. */
  isRound?: boolean;
}

/** A single investment with its possible or actual payout, and the current action. */
export const DualOrderDetail = ({ order, isRound = false }: Props) => {
  const style = useStyle(styles);
  const action = useOrderAction(order, { isPayoutExplained: true });
  const isSettled = payoutOfOrder(order) !== undefined;
  return (
    <View style={style.page}>
      <ScrollView contentContainerStyle={style.content}>
        {isSettled ? <SettledOrder order={order} isRound={isRound} /> : <RunningOrder order={order} />}
      </ScrollView>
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
