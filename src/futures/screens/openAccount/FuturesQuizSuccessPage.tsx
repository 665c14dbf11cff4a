import { StackActions, useNavigation, usePreventRemove } from '@react-navigation/native';
import CircleCheck from 'lucide-react-native/icons/circle-check';
import { useEffect } from 'react';
import { Text, View } from 'react-native';
import { AccountManager } from '@/account/signedIn/AccountManager';
import { accountInfo } from '@/account/state/accountInfo';
import { AccountFormPage } from '@/account/views/AccountFormPage';
import { useParams } from '@/base/route/useParams';
import { useSlice } from '@/base/store/useSlice';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { VButton, VButtonType } from '@/component/button/VButton';
import { LoadingView } from '@/component/loading/LoadingView';
import { useMainAccountDetail } from '@/wallet/balances/accountDetail';
import { navigationToAccountTab } from '@/wallet/balances/accountTab';
import { useUSDTDepositNavigate } from './useUSDTDepositNavigate';

/** Milliseconds between requests of the account info. */
const retryInterval = 3000;

/** Whether the account info includes the new account. Until then, the trade page would lead back to the quiz. */
const useIsListed = () => {
  const isListed = useSlice(accountInfo).isEnableManualAccount === true;
  useEffect(() => {
    if (isListed) return undefined;
    const timer = setInterval(() => AccountManager.shared.refreshUserInfo(), retryInterval);
    return () => clearInterval(timer);
  }, [isListed]);
  return isListed;
};

const buttonTexts = {
  deposit: 'deposit_now',
  returnToOrder: 'word_continue',
  // Despite its id, this text offers a transfer to the futures account.
  transfer: 'trade_now',
} as const;

/** `CreateUnifiedPage` shows this after the quiz: confirms that the futures account is open, and offers to add funds. */
export const FuturesQuizSuccessPage = () => {
  const st = useStr();
  const style = useStyle(styles);
  const { green } = useTheme();
  const navigation = useNavigation();
  const isListed = useIsListed();
  const { detail } = useMainAccountDetail();
  // `botAccount` is the spot account, which bots and earn products use, too. Its total isn't reliable while the data of an account
  // is missing (`circuitBreakerTag`).
  const isSpotAccountEmpty =
    detail && !detail.circuitBreakerTag.length && Number(detail.botAccount?.total_in_usdt) <= 0;
  // If enabled, preloads the data of the deposit page.
  const { navigateToDeposit, loading } = useUSDTDepositNavigate(isSpotAccountEmpty);
  // `hasPendingOrder`: the user was about to place an order on the previous page, which needs the futures account.
  // `isPaidFromSpot`: there is such an order, and the spot account pays for it. A transfer to the futures account would take away
  // that money.
  const { hasPendingOrder = false, isPaidFromSpot = false } = useParams('CreateUnifiedPage') ?? {};
  // Back leads to that order, or else to the new account. Other navigation actions aren't changed.
  usePreventRemove(!hasPendingOrder, ({ data: { action } }) => {
    if (action.type === 'GO_BACK' || action.type === 'POP') navigationToAccountTab(navigation, 'futures');
    else navigation.dispatch(action);
  });

  const nextStepOf = () => {
    if (isSpotAccountEmpty) return 'deposit';
    return isPaidFromSpot ? 'returnToOrder' : 'transfer';
  };
  const nextStep = nextStepOf();
  const proceed = () => {
    // `true`: the deposit page replaces this one.
    if (nextStep === 'deposit') return navigateToDeposit(true);
    if (nextStep === 'returnToOrder') return navigation.goBack();
    // `isOnTheWay`: the transfer page closes after the transfer.
    const params = { coin: 'USDT', isOnTheWay: true };
    return navigation.dispatch(StackActions.replace('FutureAccountCoinTransfer', params));
  };

  return (
    <AccountFormPage
      title={st('create_unified_margin_start')}
      footer={
        detail &&
        !loading && (
          <>
            <VButton
              block
              type={VButtonType.primary}
              text={st(buttonTexts[nextStep])}
              loading={!isListed}
              onPress={proceed}
            />
            {isSpotAccountEmpty && !isPaidFromSpot && (
              <Text style={style.text}>{st('futures_trade_tips')}</Text>
            )}
          </>
        )
      }
    >
      <View style={style.done}>
        <CircleCheck size={100} strokeWidth={1} color={green} />
        <Text role="heading" style={style.title}>
          {st('quiz_success_title')}
        </Text>
        <Text style={style.text}>{isSpotAccountEmpty ? st('main_account_no_assets') : ''}</Text>
        {(!detail || loading) && <LoadingView style={style.loading} />}
      </View>
    </AccountFormPage>
  );
};

const styles = createStyles((t) => ({
  done: { alignItems: 'center', gap: 12, paddingVertical: 32 },
  title: { ...font.title, fontWeight: '600', textAlign: 'center', color: t.accent },
  text: { minHeight: 20, ...font.body, textAlign: 'center', color: t.secondary },
  loading: { height: 200 },
}));
