import { useState } from 'react';
import { Text, View } from 'react-native';
import { filter } from 'rxjs';
import { useIsLogin } from '@/account/state/accountHooks';
import { currentForm } from '@/base/route/currentForm';
import { NavigationRecordScene, useFitNgvPerf } from '@/base/route/navigationTiming';
import { useNum } from '@/base/texts/numbers';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { readBot } from '@/bot/change/readBot';
import { startBot } from '@/bot/create/startBot';
import { isPositive } from '@/bot/isPositive';
import { FormFrame } from '@/bot/screens/create/components/FormFrame';
import { CheckedInvestField, IsBalanceLoadingContext } from '@/bot/screens/create/components/InvestField';
import { checkInvest } from '@/bot/screens/create/components/investProblem';
import { openCreatedBot } from '@/bot/screens/create/openCreatedBot';
import { openShareSettings } from '@/bot/screens/share/settings/openShareSettings';
import { CopyBotOrderFollowType } from '@/bot/terms';
import { FormScope, useChoice } from '@/component/form/FormScope';
import { PageHeader } from '@/component/page/PageHeader';
import { SliderTopBar } from '@/component/tabs/SliderTopBar';
import { useAvailableBalance } from '@/wallet/balances/balanceHooks';

const [coin, precision] = ['USDT', 2];
/** Lead bots and their copies have the same type. */
const botType = 'copy_bot';

/** What happens to money that the user adds later: running strategies share it, or it waits for the next one. */
const modes = [
  { type: CopyBotOrderFollowType.FIX_RATIO, title: 'lead_ratio', text: 'lead_ratio_text' },
  { type: CopyBotOrderFollowType.FIX_AMOUNT, title: 'lead_fixed', text: 'lead_fixed_text' },
] as const;
type FollowMode = (typeof modes)[number]['type'];
const modeOf = (requestedType: FollowMode) => modes.find((mode) => mode.type === requestedType) ?? modes[0];

const LeadBotForm = () => {
  // Reports how long the page takes to open.
  useFitNgvPerf({ me: NavigationRecordScene.LEAD_BOT });
  const st = useStr();
  const num = useNum();
  const style = useStyle(styles);
  const isSignedIn = useIsLogin();
  // Lead bots have no pair: only the balance in dollars is needed.
  const { quoteAvailable, isLoading } = useAvailableBalance(isSignedIn, coin, coin);
  const available = isSignedIn && !isLoading ? quoteAvailable : undefined;
  const [amount, setAmount] = useState('');
  const [followType, setFollowType] = useChoice<FollowMode>('followType', 'FIX_RATIO');
  const [isSubmitted, setSubmitted] = useState(false);
  const mode = modeOf(followType);

  const create = async () => {
    const page = currentForm();
    setSubmitted(true);
    const outcome = await startBot(
      {
        // The user's input at the tap, which the functions below get as `form`.
        typed: { amount, follow_type: followType },
        build: (form) => {
          checkInvest(form.amount, { available, coin, precision });
          const { follow_type } = form;
          return { gridProParam: { type: botType, quote: coin, quote_investment: form.amount, follow_type } };
        },
        summary: (_request, form) => ({
          rows: [
            { title: st('bot_grid_confirm_invest'), value: num(form.amount, { precision, coin }) },
            { title: st('lead_new_money'), value: st(modeOf(form.follow_type).title) },
          ],
        }),
      },
      {
        kind: { key: botType, type: botType },
        onCreated: ({ orderId: id }) => {
          const wasFormOpen = openCreatedBot(id ? { id, orderType: botType } : undefined, page);
          if (!id || !wasFormOpen) return;
          // Opens the sharing settings, as a profit share is required before others can follow the bot.
          readBot({ id, orderType: botType })
            .pipe(filter((bot) => bot !== undefined))
            .subscribe({ next: (bot) => openShareSettings(bot), error: () => {} });
        },
      },
    );
    // The response was lost: a second tap in this form could start another bot.
    if (outcome.status === 'unknown') page.leave();
  };
  return (
    <View style={style.page}>
      <PageHeader title={st('copy_bot_trade_lead_bot')} />
      <FormFrame
        button={
          isPositive(amount)
            ? st('lead_button_amount', { amount: num(amount, { precision, coin }) })
            : undefined
        }
        onPress={create}
      >
        <IsBalanceLoadingContext value={isSignedIn && isLoading}>
          <CheckedInvestField
            value={amount}
            onChange={setAmount}
            {...{ coin, precision, available, isSubmitted }}
          />
        </IsBalanceLoadingContext>
        <Text style={style.text}>{st('lead_text')}</Text>
        <View style={style.row}>
          <Text style={style.label}>{st('lead_new_money')}</Text>
          <SliderTopBar
            items={modes.map(({ title }) => ({ title: st(title) }))}
            index={modes.indexOf(mode)}
            onSelected={(index) => setFollowType((modes[index] ?? mode).type)}
            style={style.modes}
          />
        </View>
        <Text style={style.text}>{st(mode.text)}</Text>
      </FormFrame>
    </View>
  );
};

/** Form for a lead bot, which provides the money for the strategies that its user starts in it, and which others can follow. */
export default function LeadBotPage() {
  return (
    <FormScope>
      <LeadBotForm />
    </FormScope>
  );
}

const styles = createStyles((t) => ({
  page: { flex: 1, backgroundColor: t.bg },
  text: { ...font.label, color: t.secondary },
  row: { flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between', gap: 12 },
  label: { flex: 1, ...font.body, color: t.accent },
  modes: { width: 160 },
}));
