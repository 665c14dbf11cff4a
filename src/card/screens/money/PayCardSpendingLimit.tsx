import { Text, View } from 'react-native';
import { navigate } from '@/base/route/navigation';
import { useParams } from '@/base/route/useParams';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { changeCard } from '@/card/changeCard';
import { useActionForm } from '@/card/form/useActionForm';
import {
  checkLimits,
  type EnteredLimits,
  limitCoin,
  limitNames,
  type Period,
  periods,
} from '@/card/money/spendingLimits';
import { useStoredSetting } from '@/card/money/storedSetting';
import { useDisplayedSetting } from '@/card/money/useDisplayedSetting';
import { limitsOf } from '@/card/moneyChanges';
import { payCardApi } from '@/card/requests';
import type { Card, SpendingLimits } from '@/card/terms';
import { useCardFigures } from '@/card/useCardFigures';
import { useBusy, useFormKey } from '@/change/busy';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { VButton, VButtonType } from '@/component/button/VButton';
import { NumberInputParseValue } from '@/component/form/number/parseNumberInput';
import { HorizontalDivider } from '@/component/layout/lines';
import { PageLoadingOrError } from '@/component/loading/PageLoadingOrError';
import { CardForm } from './CardForm';
import { MonthlySpending } from './MonthlySpending';
import { OwnerPage } from './OwnerPage';
import { WholeAmountField } from './WholeAmountField';

interface Props {
  card: Card;
  limits: SpendingLimits;
  /** The limits were loaded after the page was opened, and aren't stored copies. */
  isFromServer: boolean;
  /** Reloads the limits. Set only after an error. */
  onRetry?: () => unknown;
}

/** Form for the limits of a card. */
const LimitsForm = ({ card, limits, isFromServer, onRetry }: Props) => {
  const st = useStr();
  const style = useStyle(styles);
  const { formatAmount } = useCardFigures();
  const { card_id, issuer } = card;
  const isBusy = useBusy(`card/${card_id}`);
  // `displayed`: the limits that the user saw before editing them. `changeCard` compares them with the latest ones before saving,
  // as another device may have changed them.
  const { displayed, recordEdit, recordSaved } = useDisplayedSetting(limitsOf(limits));
  /** Text in the field of a limit: as typed, or the current limit if the user hasn't edited it. `edits`: the typed texts. */
  const textOf = (edits: Partial<EnteredLimits>, period: Period) =>
    edits[period] ?? String(limits[period].amount_limit);
  /** Returns all three limits, edited or not. */
  const applyEdits = (edits: Partial<EnteredLimits>): EnteredLimits => {
    const digitsOf = (period: Period) => NumberInputParseValue(textOf(edits, period));
    return { TRANSACTION: digitsOf('TRANSACTION'), DAY: digitsOf('DAY'), MONTH: digitsOf('MONTH') };
  };
  const form = useActionForm<Partial<EnteredLimits>>({
    initialValues: {},
    validate: (edits) => checkLimits(applyEdits(edits), limits),
    onFinished: async (edits) => {
      const { TRANSACTION, DAY, MONTH } = applyEdits(edits);
      const newLimits = { TRANSACTION: Number(TRANSACTION), DAY: Number(DAY), MONTH: Number(MONTH) };
      const { status } = await changeCard('setLimits', {
        card: { card_id, issuer },
        ...newLimits,
        displayed,
      });
      if (status === 'accepted') recordSaved(newLimits);
    },
  });
  const enteredLimits = applyEdits(form.values);
  const problems = checkLimits(enteredLimits, limits);
  const isChanged = periods.some((period) => Number(enteredLimits[period]) !== limits[period].amount_limit);
  /** The user has tried to save invalid limits. */
  const hasSavingFailed = Object.keys(form.errors).length > 0;

  return (
    <CardForm
      onRetry={onRetry}
      footer={
        <VButton
          type={VButtonType.primary}
          block
          text={st('card_limit_save')}
          loading={isBusy || form.isPending}
          disabled={!isFromServer || !isChanged}
          onPress={() => void form.submit()}
        />
      }
    >
      <MonthlySpending
        card={card}
        // The amount in a stored copy can be that of an earlier month.
        used={isFromServer ? limits.MONTH.used_amount_limit : Number.NaN}
        limit={limits.MONTH.amount_limit}
      />
      {periods.map((period) => {
        const { max_amount_limit: maxLimit, used_amount_limit: used } = limits[period];
        const maximumText = maxLimit
          ? st('card_limit_most', { most: formatAmount(maxLimit, limitCoin) })
          : undefined;
        const notWholeText = problems[period] === 'notWhole' ? st('card_money_whole') : undefined;
        const errorOf = () => {
          if (problems[period] === 'aboveMaximum') return maximumText;
          // After a failed attempt to save, this is shown at once, too.
          return hasSavingFailed ? notWholeText : undefined;
        };
        // The amount in a stored copy can be that of an earlier day or month.
        const isSpent = isFromServer && !problems[period] && used >= Number(enteredLimits[period]);
        return (
          <WholeAmountField
            key={period}
            label={st(limitNames[period])}
            value={textOf(form.values, period)}
            coin={limitCoin}
            onChange={(text) => {
              recordEdit(period);
              form.setValues({ [period]: text });
            }}
            // `error` appears at once, `problem` after the user has left the field.
            error={errorOf()}
            problem={notWholeText}
            hint={isSpent ? st('card_limit_spent', { used: formatAmount(used, limitCoin) }) : maximumText}
          />
        );
      })}
      <HorizontalDivider />
      <View style={style.tips}>
        <Text style={style.tip}>{st('card_limit_text')}</Text>
        <TouchableOpacity role="link" hitSlop={12} onPress={() => navigate('CustomSupport')}>
          <Text style={style.support}>{st('card_limit_support')}</Text>
        </TouchableOpacity>
      </View>
    </CardForm>
  );
};

const LimitsOfCard = ({ card }: { card: Card }) => {
  const { data, error, refetch } = useStoredSetting(
    // Key of the stored copies, for cards of all issuers.
    'pay_card_visa_quota_setting',
    card,
    payCardApi.getSpendingLimits(card),
  );
  // Opens the form again after another device has changed the card.
  const formKey = useFormKey(`card/${card.card_id}`);
  if (!data) return <PageLoadingOrError isLoading={!error} error={error} onRetry={refetch} />;
  return (
    <LimitsForm
      key={formKey}
      card={card}
      limits={data.setting}
      isFromServer={data.isFromServer}
      onRetry={error ? refetch : undefined}
    />
  );
};

/** Spending limits of a card: per payment, day and month. */
export default function PayCardSpendingLimit() {
  return (
    <OwnerPage title={useStr()('card_limit_title')} card_id={useParams('PayCardSpendingLimit')?.card_id}>
      {(card) => <LimitsOfCard key={card.card_id} card={card} />}
    </OwnerPage>
  );
}

const styles = createStyles((t) => ({
  tips: { gap: 8 },
  tip: { ...font.label, color: t.secondary },
  support: { ...font.body, fontWeight: '600', color: t.link },
}));
