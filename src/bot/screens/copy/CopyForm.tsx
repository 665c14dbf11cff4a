import { useNavigation } from '@react-navigation/native';
import { useState } from 'react';
import { Text, View } from 'react-native';
import { map } from 'rxjs';
import { useIsLogin } from '@/account/state/accountHooks';
import { navigate } from '@/base/route/navigation';
import { useTranslators } from '@/base/texts/numbers';
import { createStyles, useStyle } from '@/base/theme/styles';
import { ExchangeOrderType } from '@/base/trade/orderTypes';
import { coinName } from '@/bot/card/figureTexts';
import { amountProblem, stopProblem } from '@/bot/copy/amountProblem';
import { type Copied, type CopyChoice, copyOrders, sendCopies } from '@/bot/copy/copyRequest';
import { copySummary } from '@/bot/copy/copySummary';
import { copyTerms } from '@/bot/copy/copyTerms';
import type { PublishedBot } from '@/bot/copy/publishedBots';
import type { ParameterRow } from '@/bot/detail/BotDetail';
import { startBot } from '@/bot/create/startBot';
import { invalidForm } from '@/bot/invalidForm';
import { isPositive } from '@/bot/isPositive';
import { ParamsList } from '@/component/list/ParamsList';
import { toast } from '@/component/toast/toast';
import { useSymbolWithDefault } from '@/market/catalogue/useSymbolWithDefault';
import { useQuery } from '@/network/query/useQuery';
import { useAvailableBalance } from '@/wallet/balances/balanceHooks';
import { afterCreation } from '../create/afterCreation';
import { kindOfOrder } from '../create/botKinds';
import { Advanced } from '../create/pieces/Advanced';
import { FormFrame } from '../create/pieces/FormFrame';
import { InvestField } from '../create/pieces/InvestField';
import { StopField, stopSides } from '../create/pieces/StopField';
import { SwitchRow } from '../create/pieces/SwitchRow';
import { detailOf } from '../detail/botDetails';
import { LinkRow } from '../running/pieces/LinkRow';
import { CopyRisk } from './CopyRisk';
import { PublishedHead } from './PublishedHead';

const { copy_bot, SC } = ExchangeOrderType;

const nothing: CopyChoice = { amount: '', isCompounding: false, takeProfit: '', stopLoss: '' };

/** How the leader's bot is set, as far as others may see that. */
const Settings = ({ bot: { order, ratios } }: { bot: PublishedBot }) => {
  const { $st, $num } = useTranslators();
  const style = useStyle(styles);
  const symbol = useSymbolWithDefault(order.symbol);
  // What the leader has put in is no setting, and stops that aren't set are none.
  const isSetting = ({ title, value, action }: ParameterRow) =>
    title !== $st('bot_grid_confirm_invest') && action !== 'margin' && value !== $st('not_set');
  const set = [
    ...(detailOf(order).parameters?.(order, symbol).filter(isSetting) ?? []),
    ...ratios.map(({ base, ratio }) => ({
      title: coinName(base),
      value: $num(ratio, { style: 'percent', precision: 2 }),
    })),
  ];
  if (!set.length) return null;
  return (
    <View>
      <Text role="heading" style={style.heading}>
        {$st('copy_settings')}
      </Text>
      <ParamsList data={set} />
    </View>
  );
};

/** Starts a copy with other settings than the leader's. */
const openOwnForm = ({ id, order }: PublishedBot) =>
  navigate('CreateBotDetails', {
    botType: kindOfOrder(order)?.key,
    params: { type: 'createOrder', value: { order, copyType: 'copy_trade', copyFrom: id } },
  });

/** A published bot, and the money with which it is copied. */
export const CopyForm = ({ bot }: { bot: PublishedBot }) => {
  const { $st, $num } = useTranslators();
  const style = useStyle(styles);
  const navigation = useNavigation();
  const { id, type, order, precision } = bot;
  const coin = coinName(bot.coin);
  const isSignedIn = useIsLogin();
  const { quoteAvailable, isLoading } = useAvailableBalance(isSignedIn, order.base, bot.coin);
  const available = isSignedIn && !isLoading ? quoteAvailable : undefined;
  const { data: terms } = useQuery({ ...copyTerms(bot), enabled: isSignedIn && bot.isOpen });
  const [choice, setChoice] = useState(nothing);
  const [isPressed, setPressed] = useState(false);
  const change = (part: Partial<CopyChoice>) => setChoice((last) => ({ ...last, ...part }));
  const { amount, takeProfit, stopLoss } = choice;
  const limits = { ...terms, coin, precision };
  const isFollowing = type === copy_bot;
  const grid = isFollowing ? undefined : order.exchangeGridV4FuturesOrder;

  const copy = () => {
    setPressed(true);
    const orders = copyOrders(bot, choice);
    let copied: Copied | undefined;
    return startBot(
      {
        typed: { ...choice, id },
        now: { available },
        build: (chosen) => {
          const problem =
            amountProblem(chosen.amount, { ...limits, available: chosen.available, isPressed: true }) ??
            stopProblem('takeProfit', chosen, isFollowing) ??
            stopProblem('stopLoss', chosen, isFollowing);
          if (problem !== undefined) throw invalidForm(problem);
          return { gridProParam: { type, base: order.base, quote: order.quote } };
        },
        summary: (_request, chosen) => copySummary(bot, chosen, orders),
        create: ({ note }, once) =>
          sendCopies(orders, note, once).pipe(
            map((outcome) => {
              copied = outcome;
              return outcome.result;
            }),
          ),
      },
      {
        kind: { key: type, type },
        seed: { copyType: 'copy_trade', copyFrom: id },
        onCreated: () => {
          // Found again after a lost answer, or not even that: only the list tells which coins are there.
          const isSure = copied ? !copied.isUnsure : orders.length === 1;
          if (!isSure) toast($st('copy_not_sure'), 6000);
          else if (copied?.failed)
            toast(
              $st('order_finish_tips', {
                amount: $num(copied.amount, { precision, coin }),
                total: orders.length,
                fail: copied.failed,
              }),
              6000,
            );
          if (navigation.isFocused()) afterCreation(undefined);
        },
      },
    );
  };

  if (!bot.isOpen)
    return (
      <View style={style.ended}>
        <PublishedHead bot={bot} />
        <Text style={style.text}>{$st('copy_ended')}</Text>
      </View>
    );
  return (
    <FormFrame
      button={
        isPositive(amount)
          ? $st('copy_button_amount', { amount: $num(amount, { precision, coin }) })
          : $st('copy_button')
      }
      onPress={copy}
    >
      <PublishedHead bot={bot} />
      <InvestField
        value={amount}
        onChange={(text) => change({ amount: text })}
        coin={coin}
        precision={precision}
        available={available}
        least={terms?.least}
        problem={amountProblem(amount, { ...limits, available, isPressed })}
      />
      {grid && isSignedIn && <CopyRisk bot={bot} grid={grid} amount={amount} />}
      {type === SC && (
        <SwitchRow
          title={$st('copy_compound')}
          value={choice.isCompounding}
          onChange={(isCompounding) => change({ isCompounding })}
        />
      )}
      {(isFollowing || type === SC) && (
        <Advanced isSet={Boolean(takeProfit || stopLoss)}>
          {stopSides.map((side) => (
            <StopField
              key={side}
              side={side}
              unit={isFollowing ? coin : '%'}
              precision={2}
              value={{ level: choice[side] }}
              onChange={({ level }) => change({ [side]: level })}
              problemOf={(level) => stopProblem(side, { ...choice, [side]: level }, isFollowing)}
            />
          ))}
        </Advanced>
      )}
      <Settings bot={bot} />
      {!isFollowing && !bot.ratios.length && kindOfOrder(order)?.form && (
        <LinkRow text={$st('copy_own_settings')} onPress={() => openOwnForm(bot)} />
      )}
    </FormFrame>
  );
};

const styles = createStyles((t) => ({
  heading: { fontSize: 16, lineHeight: 22, fontWeight: '600', color: t.accent },
  ended: { padding: 16, gap: 16 },
  text: { fontSize: 14, lineHeight: 20, color: t.secondary },
}));
