/*
 * Shows the outcome of a card payment, and loads the order repeatedly until its status is final.
 * `Result` chooses the view from the route's parameters: an order id leads to the polling view, a
 * lost response to a view that refers to the orders, and missing parameters to the list of orders
 * itself. In the polling view the status decides everything else, from icon, color and texts to
 * the kind of amount and the target of the button.
 */
import CircleCheck from 'lucide-react-native/icons/circle-check';
import CircleQuestionMark from 'lucide-react-native/icons/circle-question-mark';
import CircleX from 'lucide-react-native/icons/circle-x';
import Clock from 'lucide-react-native/icons/clock';
import { useEffect } from 'react';
import { Text, View } from 'react-native';
import { AccountFormPage } from '@/account/views/AccountFormPage';
import { usePageActive } from '@/base/activity/usePageActive';
import { DataReportTool } from '@/base/report/DataReportTool';
import { navigate } from '@/base/route/navigation';
import { useParams } from '@/base/route/useParams';
import { useNum } from '@/base/texts/numbers';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { VButton, VButtonType } from '@/component/button/VButton';
import { LinkButton } from '@/component/form/LinkButton';
import { LoadingView } from '@/component/loading/LoadingView';
import { ErrorText } from '@/component/text/ErrorText';
import { useQuery } from '@/network/query/useQuery';
import { RefreshBalancesFull } from '@/wallet/balances/fullBalance';
import { type CardOrder, cardOrder } from '@/wallet/cardPurchase/cardService';
import { boughtPrecision, fiatPrecision } from '@/wallet/cardPurchase/purchaseAmount';
import { forSignedIn } from '@/wallet/screens/fiat/forSignedIn';
import { LoadingOrError } from '@/wallet/screens/fiat/LoadingOrError';
import { orderStates } from './orderStates';
import { ReplacePage } from './ReplacePage';

/**
 * Milliseconds between two requests while an order is open.
 */
const pollInterval = 3000;
/**
 * `satisfies` requires an entry for every status, so a status that is added to `CardOrder` doesn't
 * compile until it has an icon.
 */
const icons = {
  init: Clock,
  pending: Clock,
  success: CircleCheck,
  abnormal: CircleX,
  timeout: CircleX,
  unknown: CircleQuestionMark,
} satisfies Record<CardOrder['status'], unknown>;

/** Shown after a lost response: without an order id, the outcome can't be loaded. */
const UnknownResult = () => {
  const st = useStr();
  const style = useStyle(styles);
  const { colorWarning } = useTheme();
  // Links to the list with all orders, because the payment may have failed in the meantime, and
  // the other lists leave out failed ones.
  return (
    <AccountFormPage
      title={st('quick_buy_crypto_result')}
      footer={
        <VButton
          type={VButtonType.primary}
          text={st('quick_buy_crypto_see_orders')}
          onPress={() => navigate('QuickBuyCryptoOrders', { list: 'all' })}
        />
      }
    >
      <View style={style.content}>
        <CircleQuestionMark size={72} strokeWidth={1.5} color={colorWarning} />
        <ErrorText style={style.title}>{st('quick_buy_crypto_result_unknown')}</ErrorText>
        <Text style={style.text}>{st('quick_buy_crypto_result_unknown_text')}</Text>
      </View>
    </AccountFormPage>
  );
};

const OrderResult = ({ orderId }: { orderId: string }) => {
  const st = useStr();
  const num = useNum();
  const style = useStyle(styles);
  const theme = useTheme();
  // Loads only while the page is active, so an order doesn't keep polling behind another page.
  const { data, error, refetch } = useQuery({
    ...cardOrder(orderId),
    enabled: usePageActive(),
    // Also returns the interval if nothing has been loaded yet, so a first request without a
    // result doesn't end the polling. Once the loaded status is no longer open, the result is
    // undefined and no further request is planned.
    refetchInterval: (last) => (last && !orderStates[last.status].isOpen ? undefined : pollInterval),
  });
  const status = data?.status;
  // Depends on the status and not on `data`, so a poll that brings the same status again reports
  // nothing. An order that goes from pending to success is reported twice, once for each status,
  // and the balances are refreshed only at the second, when the coins have been added.
  useEffect(() => {
    if (!status) return;
    DataReportTool.report('bank_card_result_show', { status });
    if (status === 'success') RefreshBalancesFull();
  }, [status]);

  // Must stay below the hooks, which React requires to run in the same order in each render. The
  // error is only shown as long as there is no order: if a later poll fails while `data` is
  // present, the known status stays visible.
  if (!data || !status)
    return (
      <AccountFormPage title={st('quick_buy_crypto_result')}>
        <LoadingOrError error={error} onRetry={refetch} />
      </AccountFormPage>
    );
  const { title, text, isOpen } = orderStates[status];
  const Icon = icons[status];
  const isSuccess = status === 'success';
  // An open or unknown order gets a neutral color, as neither is a failure. The error color
  // remains for `abnormal` and `timeout`.
  const iconColor = () => {
    if (isSuccess) return theme.green;
    return isOpen || status === 'unknown' ? theme.secondary : theme.error;
  };
  // Success leads to the assets, and every other status to the list with all orders, which
  // includes failed ones. A closed order without success also shows its id, as selectable text
  // that the user can copy for the support.
  return (
    <AccountFormPage
      title={st('quick_buy_crypto_result')}
      footer={
        <VButton
          type={VButtonType.primary}
          text={st(isSuccess ? 'quick_buy_crypto_see_assets' : 'quick_buy_crypto_see_orders')}
          onPress={() =>
            isSuccess ? navigate('AccountPageV2') : navigate('QuickBuyCryptoOrders', { list: 'all' })
          }
        />
      }
    >
      <View role="status" style={style.content}>
        <Icon size={72} strokeWidth={1.5} color={iconColor()} />
        <Text style={style.title}>{st(title)}</Text>
        <Text
          // The bought coins, or the payment if the purchase failed or its status is unknown.
          style={style.amount}
        >
          {isOpen || isSuccess
            ? num(data.coinAmount ?? Number.NaN, { precision: boughtPrecision(data.coin), coin: data.coin })
            : num(data.amount ?? Number.NaN, { precision: fiatPrecision, pad: true, coin: data.fiat })}
        </Text>
        <Text style={style.text}>{st(text)}</Text>
        {isOpen && <LoadingView size={24} style={style.loading} />}
        {!isOpen && !isSuccess && (
          <>
            <Text selectable style={style.text}>{`${st('quick_buy_crypto_order_id')} ${data.id}`}</Text>
            <View>
              <LinkButton text={st('word_support')} onPress={() => navigate('SupportPage')} />
            </View>
          </>
        )}
      </View>
    </AccountFormPage>
  );
};

const Result = () => {
  // The empty object is needed for the checks below, as the operator `in` throws if its right side
  // is undefined.
  const params = useParams('QuickBuyCryptoResult') ?? {};
  // An order id takes precedence, and an empty one counts as missing. For `isUnknown`, the
  // presence of the parameter decides, not its value.
  if ('orderId' in params && params.orderId) return <OrderResult orderId={params.orderId} />;
  // The parameters are missing after a reload in the browser: the list of orders then replaces this page.
  return 'isUnknown' in params ? <UnknownResult /> : <ReplacePage page="QuickBuyCryptoOrders" />;
};

/** Result of a card payment. */
export default forSignedIn('quick_buy_crypto_result', Result);

const styles = createStyles((t) => ({
  content: { alignItems: 'center', gap: 12, paddingTop: 48 },
  title: { ...font.title, fontWeight: '600', textAlign: 'center', color: t.accent },
  amount: {
    ...font.figure,
    fontWeight: '600',
    textAlign: 'center',
    color: t.accent,
    fontVariant: ['tabular-nums'],
  },
  text: { ...font.body, textAlign: 'center', color: t.secondary },
  loading: { height: 48 },
}));
