/*
 * Lets the user pick one ready-made condition for a running basket bot, either a threshold or a
 * period, each on its own tab. The chosen rule and the visible tab are separate states, so a rule
 * picked on one tab survives a look at the other and shows as chosen only under its own mode.
 * Saving passes the rule alone to `changeBasket`, without a portfolio, and a link leads on to the
 * form for the whole basket.
 */
import { useStr } from '@/base/texts/translate';
import { changeBasket } from '@/bot/change/basket/changeBasket';
import { intervalsWith, intervalText } from '@/bot/orders/intervals';
import { getThresholdRatioItems } from '@/bot/rebalance/options';
import { noRule, ruleOf, ruleRequest } from '@/bot/rebalance/rule';
import { ChangeSheet } from '@/bot/screens/change/ChangeSheet';
import type { BotFormProps } from '@/bot/screens/change/openBotSheet';
import { showBasket } from '@/bot/screens/change/openers';
import { Notes } from '@/bot/screens/components/Notes';
import { basketPeriods } from '@/bot/screens/create/rebalance/RuleFields';
import { Options } from '@/component/choice/Options';
import { useChoice } from '@/component/form/FormScope';
import { LinkRow } from '@/component/row/LinkRow';
import { SliderTopBar } from '@/component/tabs/SliderTopBar';

const modes = ['threshold', 'periodic'] as const;

/** Selects one of the common conditions for rebalancing. */
const RuleSheet = ({ order, onDone }: BotFormProps) => {
  const st = useStr();
  const basket = order.exchangeSROrder;
  const [rule, setRule] = useChoice('rule', basket ? ruleOf(basket) : noRule);
  // A rule with another mode, such as momentum, opens on the threshold tab. Its mode then differs
  // from the tab's, so no option is chosen and the button stays disabled until the user picks one.
  const [selectedMode, setSelectedMode] = useChoice<(typeof modes)[number]>(
    'mode',
    rule.mode === 'periodic' ? 'periodic' : 'threshold',
  );
  // Has to come after the hooks, as React needs them to run in the same order on every render.
  if (!basket) return null;
  const currentRule = ruleOf(basket);
  const isTimed = selectedMode === 'periodic';
  const field = isTimed ? 'period' : 'threshold';
  const options = isTimed
    ? intervalsWith(basketPeriods, currentRule.period).map((seconds) => ({
        value: String(seconds),
        title: intervalText(seconds),
      }))
    : getThresholdRatioItems();
  return (
    <ChangeSheet
      {...{ order, onDone }}
      title={st('rebalance_when')}
      action={st('bot_basket_button')}
      isDisabled={
        // No option of the visible tab is selected, or it is the current one.
        rule.mode !== selectedMode ||
        (currentRule.mode === selectedMode && currentRule[field] === rule[field])
      }
      onSend={() => changeBasket(order, { rule: ruleRequest(rule) })}
    >
      <SliderTopBar
        items={[{ title: st('rebalance_mode_threshold') }, { title: st('rebalance_mode_periodic') }]}
        index={modes.indexOf(selectedMode)}
        onSelected={(index) => setSelectedMode(modes[index] ?? 'threshold')}
      />
      <Notes
        notes={[{ text: st(isTimed ? 'rebalance_mode_periodic_text' : 'rebalance_mode_threshold_text') }]}
      />
      <Options
        options={options.map(({ value, title }) => ({ key: value, title }))}
        chosen={rule.mode === selectedMode ? rule[field] : ''}
        onChoose={(value) => setRule({ ...rule, mode: selectedMode, [field]: value })}
      />
      <LinkRow
        text={st('bot_basket_more_rules')}
        onPress={() => {
          // The other sheet gets only the order, so a choice that isn't saved here is not carried
          // over.
          onDone();
          showBasket(order);
        }}
      />
    </ChangeSheet>
  );
};
export default RuleSheet;
