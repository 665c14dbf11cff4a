/*
 * Lets a user start a futures grid whose investment is a bonus. The default export first settles
 * which bonus pays, either the one the page was opened with or one from the user's list, and
 * returns a notice instead of the form when no usable bonus or pair remains. `PaidGrid` then keeps
 * the direction, suggestion and slippage, has `useShape` turn the first two into a grid shape, and
 * passes that shape with the bonus to `PresetGridForm`, which draws the frame and creates the bot.
 */
import type { ReactNode } from 'react';
import { Text } from 'react-native';
import { useIsLogin } from '@/account/state/accountHooks';
import { usePageActive } from '@/base/activity/usePageActive';
import { useNum } from '@/base/texts/numbers';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import type { BotFormProps } from '@/bot/create/BotKind';
import { BotUnAvailablePage } from '@/bot/screens/create/components/BotUnAvailablePage';
import { GridSlippageRow } from '@/bot/screens/create/components/GridSlippageRow';
import { variantOf } from '@/bot/screens/create/futuresGrid/formVariants';
import { trendOf } from '@/bot/screens/create/futuresGrid/futuresDraft';
import { dedupeKeyOfSuggestion } from '@/bot/screens/create/futuresGrid/suggestionNames';
import { Suggestions } from '@/bot/screens/create/futuresGrid/Suggestions';
import { type ShapeDraft, useShape } from '@/bot/screens/create/futuresGrid/useShape';
import { useChoice } from '@/component/form/FormScope';
import { useTimeUpdatedAt } from '@/component/hooks/timing';
import { SliderTopBar } from '@/component/tabs/SliderTopBar';
import { type Bonus, INVEST_COIN, isBonusExpired, useBonusesFor } from '@/rewards/bonuses/bonuses';
import { MissingBonusNotice } from './MissingBonusNotice';
import { PresetGridForm } from './PresetGridForm';
import { useStartWithBonus } from './useStartWithBonus';

/** Placeholders: the range and leverage of a bonus grid always come from a suggestion. */
const emptyShape = {
  isCustom: false,
  range: { bottom: '', top: '', row: '' },
  gridType: 'arithmetic',
  leverage: 1,
};

/** `choice`: tabs to select another bonus. */
const PaidGrid = (props: BotFormProps & { bonus: Bonus; choice: ReactNode }) => {
  const { kind, symbol, bonus, choice, start } = props;
  const style = useStyle(styles);
  const st = useStr();
  const { tabs } = variantOf(props);
  const [tab, setTab] = useChoice<ShapeDraft['tab']>('tab', 'long');
  // Holds only a key, undefined until the user picks a suggestion. The suggestion itself comes
  // back from `useShape`, and that one is marked as chosen below.
  const [suggestionKey, setSuggestionKey] = useChoice<ShapeDraft['suggestion']>('suggestion', undefined);
  // The spread order matters: `tab` and `suggestion` are added to the placeholders, whose range
  // and leverage stay blank here. The bonus goes along with the request for suggestions.
  const { shape, suggestion, suggestions, isLoading, hasFailed, refetch, isWaiting } = useShape(
    { ...emptyShape, tab, suggestion: suggestionKey },
    { botType: kind.type, symbol, bonusInfo: bonus },
  );
  const [slippage, setSlippage] = useChoice('slippage', '');
  const startWith = useStartWithBonus();
  return (
    <PresetGridForm
      {...props}
      start={startWith(bonus, start)}
      // `isWaiting`: there is no suggestion yet, so the bot can't be created.
      {...{ shape, isWaiting }}
      settings={{ slippage }}
      payment={{ by: 'bonus', amount: bonus.bonus_amount, bonusId: bonus.bonus_id }}
      // The server records a suggested range as a copy of the strategy that suggested it.
      copied={{ copyType: 'ai', copyFrom: suggestion?.strategy_id }}
      // Stays the same if the server updates the suggestion before a retry.
      suggestionDedupeKey={suggestion && dedupeKeyOfSuggestion(suggestion, suggestions)}
    >
      {choice}
      <Text style={style.note}>{bonus.bonus_copywriting}</Text>
      <SliderTopBar
        items={tabs.map(([name]) => ({ title: st(`futures_grid_${name}`) }))}
        index={tabs.findIndex(([name]) => name === tab)}
        onSelected={(index) => setTab(tabs[index]?.[0] ?? tab)}
      />
      <Suggestions
        {...{ suggestions, isLoading, hasFailed }}
        chosen={suggestion}
        hasLeverage
        onChoose={setSuggestionKey}
        onRetry={() => void refetch()}
      />
      <GridSlippageRow {...{ symbol, slippage }} trend={trendOf(tab)} onChange={setSlippage} />
    </PresetGridForm>
  );
};

/** Form for futures grids that are paid for by a bonus. The user selects the direction and one of the suggested ranges. */
export default function BonusGridForm(props: BotFormProps) {
  const st = useStr();
  const num = useNum();
  const { bonusInfo } = props.params.botParams ?? {};
  const isSignedIn = useIsLogin();
  const isActive = usePageActive();
  const {
    bonuses = [],
    isLoading,
    error,
    refetch,
  } = useBonusesFor('future_grid', isActive && isSignedIn && !bonusInfo);
  // Remembers the id instead of the position, so the selection survives a list that gets shorter
  // or changes its order.
  const [selectedBonusId, setSelection] = useChoice<string | undefined>('bonus', undefined);
  // The bonus of the page wins, then the selected one, then the first. With bonuses A, B and C and
  // B selected, B pays; if B drops out of the list, `find` returns undefined and A takes over.
  const bonus = bonusInfo ?? bonuses.find(({ bonus_id }) => bonus_id === selectedBonusId) ?? bonuses[0];
  // `useBonusesFor` leaves out expired bonuses, but the page can also be opened with one.
  const time = useTimeUpdatedAt(bonusInfo ? [bonusInfo.expire_time] : []);
  // The hooks are all called above this line, because React needs the same hooks in the same order
  // on each render, and the returns from here on can end it early.
  if (bonusInfo && isBonusExpired(bonusInfo, time))
    return <BotUnAvailablePage desc={st('bonus_grid_over')} />;
  if (!bonus) return <MissingBonusNotice {...{ isLoading, error, refetch }} />;
  // The bonus pays in `INVEST_COIN`, so the pair must be quoted in it. The button lets the user
  // pick another pair.
  if (props.symbol.quote !== INVEST_COIN)
    return (
      <BotUnAvailablePage
        desc={st('bonus_grid_other_pair')}
        enterText={st('bonus_grid_pick')}
        onEnterPress={props.onPick}
      />
    );
  // False, which React draws as nothing, if the page brought its own bonus or there is just one to
  // choose. Otherwise `bonus` is an element of `bonuses`, so `indexOf` finds it by identity.
  const choice = !bonusInfo && bonuses.length > 1 && (
    <SliderTopBar
      items={bonuses.map(({ bonus_amount }) => ({
        title: num(bonus_amount, { precision: 2, coin: INVEST_COIN }),
      }))}
      index={bonuses.indexOf(bonus)}
      onSelected={(index) => setSelection(bonuses[index]?.bonus_id)}
    />
  );
  // Without a `key`, selecting another bonus updates the same `PaidGrid` instead of mounting a new
  // one.
  return <PaidGrid {...props} {...{ bonus, choice }} />;
}

const styles = createStyles((t) => ({
  note: { ...font.label, color: t.secondary },
}));
