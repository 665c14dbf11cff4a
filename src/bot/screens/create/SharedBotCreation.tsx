import { tap } from 'rxjs';
import { View } from 'react-native';
import { changeReferralCode } from '@/account/state/pendingReferralCode';
import { useStr } from '@/base/texts/translate';
import { ExchangeOrderType } from '@/base/trade/orderTypes';
import { createStyles, useStyle } from '@/base/theme/styles';
import { hidesSettings } from '@/bot/published/record';
import { EmptyComponent } from '@/component/view/EmptyComponent';
import { PageHeader } from '@/component/view/PageHeader';
import { PageToCome } from '@/component/view/PageToCome';
import { useSymbolAll } from '@/market/catalogue/useSymbols';
import { useQuery } from '@/network/query/useQuery';
import { isRecord } from '@/network/values';
import type { SharedOrder } from '@/trade_api/bots/botQuestions';
import { textOf } from '@/trade_api/orders/fields';
import { FEErrorType, getOrderInfoByShareId } from '@/trade_api/sharing/sharedBots';
import { PrivateSettings } from './bonus/PrivateSettings';
import { kindOfOrder } from './botKinds';
import { BotCreation } from './CreateBotPage';

/** Whoever signs up after somebody's link was invited by them. */
const keepInvitation = ({ share_code }: SharedOrder) => {
  const code = textOf(share_code);
  if (code) changeReferralCode(code);
};

/** A new bot like one that somebody has shared by its link. */
export const SharedBotCreation = ({ shareId }: { shareId: string }) => {
  const st = useStr();
  const style = useStyle(styles);
  // Its settings are prices, which are read with the decimals of their pair.
  const hasMarkets = useSymbolAll().symbolMap.size > 0;
  const { data, error, isFetching, refetch } = useQuery({
    key: ['sharedBot', shareId],
    ask: () => getOrderInfoByShareId(shareId).pipe(tap(keepInvitation)),
    enabled: hasMarkets,
  });
  const order = data?.parseOrder;
  if (order && kindOfOrder(order)?.form && !hidesSettings(order)) {
    const isBasket = order.orderType === ExchangeOrderType.SR;
    const copyType = isBasket ? 'rebalance_copy_trade' : 'copy_trade';
    return (
      <BotCreation
        params={{ params: { type: 'createOrder', value: { order, copyType, copyFrom: order.id } } }}
      />
    );
  }
  const isUnknown = isRecord(error) && error.code === FEErrorType.FE_ORDER_TYPE_UNSUPPORT;
  return (
    <View style={style.page}>
      <PageHeader title={st('bot_create_title')} />
      {order && <PrivateSettings bot={{ id: order.id, type: order.orderType }} />}
      {!order && isUnknown && (
        <EmptyComponent
          text={st('follow_order_type_unsupported_update_app_tips')}
          style={{ paddingTop: 96 }}
        />
      )}
      {!order && !isUnknown && Boolean(error) && !isFetching && (
        <EmptyComponent
          text={st('grid_futures_share_ratio_fail')}
          buttonText={st('common_try_again')}
          onPress={() => void refetch()}
          style={{ paddingTop: 96 }}
        />
      )}
      {!order && (isFetching || !error) && <PageToCome isLoading onRetry={refetch} />}
    </View>
  );
};

const styles = createStyles((t) => ({ page: { flex: 1, backgroundColor: t.bg } }));
