import { StackActions, useNavigation } from '@react-navigation/native';
import { useState } from 'react';
import { Text, View } from 'react-native';
import { defer, switchMap } from 'rxjs';
import { SignedInPage } from '@/account/views/SignedInPage';
import { currentForm } from '@/base/route/currentForm';
import { navigationContainerRef } from '@/base/route/navigation';
import { usePageGoBack } from '@/base/route/usePageGoBack';
import { useParams } from '@/base/route/useParams';
import { loadTexts } from '@/base/texts/loadTexts';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { useBusy } from '@/change/busy';
import { type ChangeOutcome, mayHaveSucceeded, reportOutcome } from '@/change/reportOutcome';
import { presentInDialog } from '@/component/alert/presenters';
import { alertWithChoices, showDialog as show } from '@/component/alert/showQuestion';
import { lazyView } from '@/component/loading/lazyView';
import { ParamsList } from '@/component/row/ParamsList';
import { showErrorToast } from '@/component/toast/toast';
import { investedCoinOf } from '@/earn/dual/figures';
import {
  DCFMTradingFormatterInvestError as investErrorText,
  isProductUnavailable,
} from '@/earn/dual/orders/investErrors';
import { calculateDCFMReturn } from '@/earn/dual/orders/payouts';
import { useDualIndexPrice } from '@/earn/dual/products/indexPrices';
import { confirmFileOf, useGetConfirmConfigData } from '@/earn/dual/strategies/confirmation';
import type { DualBotChoice } from '@/earn/dual/strategies/createOrder';
import { dualBotLockKey, isSingleSale, startDualBot } from '@/earn/dual/strategies/startDualBot';
import { useDualTexts } from '@/earn/screens/dual/useDualTexts';
import { BotPayoutComparison } from './BotPayoutComparison';
import { NothingChosen } from './NothingChosen';
import { reportConfirm, reportsOf } from './reports';
import { reportStep } from './reportSteps';
import { StrategyStep } from './StrategyStep';
import { useParameterRows } from './useParameterRows';

// A dual investment buys or sells a coin at a fixed price, its strike, if the market price has reached it at the end of the term. A
// bot makes such investments one after another. The user can turn off reinvesting (`reinvests`), so that only one is made: a single
// purchase is still made by a bot, but a single sale without one (`isSingleSale`).

const { View: AgreedShare } = lazyView(
  async () => {
    const [view] = await Promise.all([import('@/bot/screens/copy/ProfitShareNotice'), loadTexts('bot')]);
    return view.ProfitShareNotice;
  },
  { name: 'share of the leader' },
);

const dualBot = (id: string) => ({ id, type: 'dual_auto' });
/** Fails if the leader has changed the profit share. The page then shows the new one, and the bot isn't created. */
const checkLeaderShare = (copyFrom: string, leaderShare: number) =>
  defer(() => import('@/bot/copy/agreedShare')).pipe(
    switchMap(({ isLeaderShareUnchanged }) => isLeaderShareUnchanged(dualBot(copyFrom), leaderShare)),
  );

/** Contents of the page, once the earlier steps have made all choices. */
const ConfirmStep = (choice: DualBotChoice) => {
  const { st, num, title, rate, nameOf, amountText } = useDualTexts();
  const style = useStyle(styles);
  const navigation = useNavigation();
  const { kind, product, amount, reinvests } = choice;
  const { base, quote, dual_type, strike, annualizedValue } = product;
  const { coin } = investedCoinOf(product, dual_type);
  const price = useDualIndexPrice(base, quote)?.index;
  const isBusy = useBusy(dualBotLockKey);
  // A single investment has a fixed price, whatever the strategy by which the user has found it.
  const kindOfNotes = reinvests ? kind : 'price_limit';
  const [{ notes }, areNotesLoading] = useGetConfirmConfigData(confirmFileOf(kindOfNotes, product));
  const parameters = useParameterRows(choice);
  const createsBot = !isSingleSale(choice);
  // Id of another user's bot, if the new one is a copy. That user, the leader, can get a share of the profit.
  const copyFrom = createsBot ? choice.copyFrom : undefined;
  const [leaderShare, setLeaderShare] = useState<number>();
  const isLeaderShareKnown = copyFrom === undefined || leaderShare !== undefined;

  usePageGoBack(() => reportStep('confirmBack', choice));
  const chooseAgain = () => {
    reportsOf(kind, product).chooseAgain?.();
    navigationContainerRef.dispatch(StackActions.popTo('DualStrategyPage'));
  };
  const chooseAgainIfFocused = () => navigation.isFocused() && chooseAgain();
  const showSoldOut = () => {
    reportsOf(kind, product).soldOut?.();
    reportStep('warning', choice, 'sold_out');
    const notice = {
      title: st('dcfm_product_none_title'),
      content: st('dcfm_product_none_content', {
        coin: nameOf(coin),
        price: num(strike),
        percent: rate(annualizedValue),
      }),
      isLocked: true,
    };
    show(
      presentInDialog,
      alertWithChoices(notice, [{ name: st('dcfm_product_invest_anew'), answer: chooseAgainIfFocused }]),
    );
  };
  const outcomeHandlerFor = (form: ReturnType<typeof currentForm>) => (outcome: ChangeOutcome) => {
    // The user may have opened another page.
    const wasPageFocused = navigation.isFocused();
    if (outcome.status === 'rejected' && isProductUnavailable(outcome.error)) {
      showSoldOut();
      return;
    }
    if (outcome.status === 'rejected') {
      showErrorToast(outcome.error, investErrorText(outcome.error));
      return;
    }
    reportOutcome(
      st(createsBot ? 'dual_bot_started' : 'dual_order_sent', {
        amount: amountText(amount, coin),
      }),
    )(outcome);
    if (mayHaveSucceeded(outcome))
      form.leaveFor('main', {
        screen: 'ARBITRAGE',
        params: { screen: 'dual_investment', params: { part: 'dual_page_running' } },
      });
    // `stopped`: the product's rate has changed, and the user has rejected the new one. Another product can be selected.
    else if (wasPageFocused) chooseAgain();
  };
  const start = () => {
    // Two sets of analytics events. Not every kind of bot has both.
    reportConfirm(choice);
    reportStep('confirmOk', choice);
    const check =
      copyFrom !== undefined && leaderShare !== undefined
        ? () => checkLeaderShare(copyFrom, leaderShare)
        : undefined;
    // Both pages are earlier steps of the form. `leaveFor` removes them from the history.
    void startDualBot(
      choice,
      outcomeHandlerFor(currentForm('DualStrategyAmountPage', 'DualStrategyPage')),
      check,
    );
  };

  // Payouts if the price ends below or above the strike price.
  const { below, above } = calculateDCFMReturn(amount, product);
  return (
    <StrategyStep
      action={{
        text: st(createsBot ? 'dual_start_bot' : 'earn_invest_amount', {
          amount: amountText(amount, coin),
        }),
        loading: isBusy || !isLeaderShareKnown || areNotesLoading,
        onPress: start,
      }}
    >
      <View style={style.head}>
        <Text style={style.note}>{title(product)}</Text>
        <Text style={style.amount}>{amountText(amount, coin)}</Text>
        <Text style={style.note}>{st('dual_rate_yearly', { rate: rate(annualizedValue) })}</Text>
      </View>
      <View style={style.payouts}>
        <BotPayoutComparison
          product={product}
          below={below}
          above={above}
          price={price}
          isReinvesting={reinvests}
          isCopy={copyFrom !== undefined}
        />
        <Text style={style.note}>{st('dual_price_decides')}</Text>
      </View>
      {createsBot && (
        <View>
          <Text role="heading" style={style.heading}>
            {st('dual_told_title')}
          </Text>
          <ParamsList data={parameters} />
        </View>
      )}
      {copyFrom !== undefined && <AgreedShare bot={dualBot(copyFrom)} onRead={setLeaderShare} />}
      {Array.isArray(notes) &&
        notes.map((note) => (
          <Text key={String(note)} style={style.note}>
            {String(note)}
          </Text>
        ))}
    </StrategyStep>
  );
};

/** Last step of creating a bot: shows the possible payouts, the lock period and the parameters. */
export default function DualStrategyConfirmPage() {
  const { st } = useDualTexts();
  const choice = useParams('DualStrategyConfirmPage') ?? {};
  const { kind, product, amount, inputs, reinvests = true, isProposed, copyFrom } = choice;
  return (
    <SignedInPage title={st('dual_confirm_title')}>
      {kind && product && amount && inputs ? (
        <ConfirmStep {...{ kind, product, amount, inputs, reinvests, isProposed, copyFrom }} />
      ) : (
        <NothingChosen />
      )}
    </SignedInPage>
  );
}

const styles = createStyles((t) => ({
  head: { alignItems: 'center', gap: 4, paddingVertical: 8 },
  amount: { ...font.figure, fontWeight: '600', color: t.accent, fontVariant: ['tabular-nums'] },
  note: { ...font.body, color: t.secondary },
  payouts: { gap: 12 },
  heading: { ...font.large, fontWeight: '600', color: t.accent, marginBottom: 4 },
}));
