import { useState } from 'react';
import { useStr } from '@/base/texts/translate';
import { hasSameRule } from '@/bot/change/basket/basketFollowUp';
import { changeBasket } from '@/bot/change/basket/changeBasket';
import { fractionOf } from '@/bot/create/formNumbers';
import { areSettingsHidden, publishedBot } from '@/bot/published/publishedBot';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { isFollow } from '@/bot/read/follows';
import type { SmartRebalanceOrder } from '@/bot/read/portfolioRecord';
import { areSameCoins, coinSharesOf } from '@/bot/rebalance/compareEditInfo';
import { isRuleComplete, type RebalanceRule, ruleOf, ruleRequest, withRanksFor } from '@/bot/rebalance/rule';
import { areSharesComplete, type CoinShare } from '@/bot/rebalance/shares';
import { ChangeSheet } from '@/bot/screens/change/ChangeSheet';
import type { BotFormProps } from '@/bot/screens/change/openBotSheet';
import { variantOf } from '@/bot/screens/create/rebalance/basketDraft';
import { RuleFields } from '@/bot/screens/create/rebalance/RuleFields';
import { SRChangeCoinsView } from '@/bot/screens/create/rebalance/SRChangeCoinsView';
import { LinkRow } from '@/component/row/LinkRow';
import { useQuery } from '@/network/query/useQuery';
import { confirmBasket } from './confirmBasket';

interface Draft {
  coins: CoinShare[];
  rule: RebalanceRule;
}

const draftOf = (basket: SmartRebalanceOrder, quote: string): Draft => {
  const coins = coinSharesOf(basket, quote);
  // A "momentum" rule contains one share per coin, so `withRanksFor` adjusts it to their number.
  return { coins, rule: withRanksFor(ruleOf(basket), coins.length) };
};

const requestOf = ({ coins, rule }: Draft) => ({
  portfolio: coins.map(({ key, percent }) => ({
    base: key.split('/')[0] ?? '',
    // Both fields are named `percent`, but the draft has a percentage, such as "25", and the request a fraction, "0.25".
    percent: fractionOf(percent),
  })),
  rule: ruleRequest(rule),
});

interface BasketBot {
  order: ExchangeOrder;
  /** The record of `order` that contains its coins and its rule. */
  basket: SmartRebalanceOrder;
}

/** Whether the draft differs from the bot. `ignoresShares`: only in which coins it has, or in its rule. */
const isChanged = ({ order, basket }: BasketBot, draft: Draft, { ignoresShares = false } = {}) => {
  const { portfolio, rule } = requestOf(draft);
  return !areSameCoins(basket, portfolio, ignoresShares) || !hasSameRule(order, rule);
};

interface LeaderProps extends BasketBot {
  onApply: (draft: Draft) => void;
}

/**
 * Link to apply the changes by the leader of a copied basket. Differences in the shares are ignored, as these also change with
 * the prices.
 */
const LeaderChangesLink = ({ order, basket, onApply }: LeaderProps) => {
  const st = useStr();
  const { copyFrom: id = '', orderType: type } = order;
  const { data: leader } = useQuery(publishedBot({ id, type }));
  const leaderPortfolio = leader?.order.exchangeSROrder;
  // After its end, the leader's bot holds no coins to follow.
  if (!leader?.order.isRunning || !leaderPortfolio || areSettingsHidden(leader.order)) return null;
  const draft = draftOf(leaderPortfolio, order.quote);
  if (!isChanged({ order, basket }, draft, { ignoresShares: true })) return null;
  return (
    <LinkRow text={st('bot_basket_as_leader', { leader: leader.leader })} onPress={() => onApply(draft)} />
  );
};

const Form = ({ order, basket, onDone }: BotFormProps & BasketBot) => {
  const st = useStr();
  const [draft, setDraft] = useState(() => draftOf(basket, order.quote));
  // The user has tried to save: incomplete fields show their errors.
  const [isSubmitted, setSubmitted] = useState(false);
  const { coins, rule } = draft;
  // Limits for the number of coins.
  const { minCount, maxCount } = variantOf({ key: basket.subType ?? '' });
  const isComplete =
    areSharesComplete(coins.map(({ percent }) => percent)) && isRuleComplete(rule, coins.length);
  const save = () => {
    setSubmitted(true);
    if (!isComplete) return undefined;
    const removesCoin = coinSharesOf(basket, order.quote).some(
      ({ key: oldKey }) => !coins.some(({ key }) => key === oldKey),
    );
    return changeBasket(order, requestOf(draft), () => confirmBasket({ ...draft, removesCoin }));
  };
  return (
    <ChangeSheet
      {...{ order, onDone }}
      title={st('bot_basket_title')}
      action={st('bot_basket_button')}
      isDisabled={!isChanged({ order, basket }, draft)}
      onSend={save}
    >
      {isFollow(order) && <LeaderChangesLink order={order} basket={basket} onApply={setDraft} />}
      <SRChangeCoinsView
        {...{ coins, minCount, maxCount, isSubmitted }}
        quote={order.quote}
        canKeepQuote
        onChange={(next) => setDraft({ coins: next, rule: withRanksFor(rule, next.length) })}
      />
      <RuleFields
        {...{ rule, isSubmitted }}
        count={coins.length}
        onChange={(next) => setDraft({ coins, rule: next })}
      />
    </ChangeSheet>
  );
};

/** Changes the coins of a running basket bot, their shares and the conditions for rebalancing. */
const BasketSheet = (props: BotFormProps) => {
  const basket = props.order.exchangeSROrder;
  return basket && <Form {...props} basket={basket} />;
};
export default BasketSheet;
