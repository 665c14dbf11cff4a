import { Text, View } from 'react-native';
import { navigate } from '@/base/route/navigation';
import { useParams } from '@/base/route/useParams';
import { useNum } from '@/base/texts/numbers';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { changeCard } from '@/card/changeCard';
import { limitsOf } from '@/card/changes';
import { useActionForm } from '@/card/form/useActionForm';
import {
  checkLimits,
  type EnteredLimits,
  limitCoin,
  limitNames,
  type Period,
  periods,
} from '@/card/money/spendingLimits';
import { useDisplayedSetting, useStoredSetting } from '@/card/money/storedSetting';
import { payCardApi } from '@/card/requests';
import type { Card, SpendingLimits } from '@/card/terms';
import { useCardFigures } from '@/card/useCardFigures';
import { ContentBesideCard } from '@/card/views/ContentBesideCard';
import { useBusy, useFormKey } from '@/change/busy';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { VButton, VButtonType } from '@/component/button/VButton';
import { NumberInputParseValue } from '@/component/form/number/parseNumberInput';
import { HorizontalDivider } from '@/component/layout/lines';
import { PageLoadingOrError } from '@/component/loading/PageLoadingOrError';
import { FractionBar } from '@/component/progress/FractionBar';
import { CardForm } from './CardForm';
import { OwnerPage } from './OwnerPage';
import { WholeAmountField } from './WholeAmountField';

interface SpendingProps {
  card: Card;
  /** `NaN` while unknown. */
  used: number;
  limit: number;
}

/** Amount spent this month, compared with the limit if there is one. */
const MonthlySpending = ({ card, used, limit }: SpendingProps) => {
  const st = useStr();
  const num = useNum();
  const style = useStyle(styles);
  const { colorWarning } = useTheme();
  const { formatAmount } = useCardFigures();
  const hasLimit = limit > 0;
  const isReached = hasLimit && used >= limit;
  return (
    <View style={style.spent}>
      <ContentBesideCard card={card}>
        <Text style={style.label}>{st('card_limit_used')}</Text>
        <View style={style.amount}>
          <Text style={style.total}>{num(used, { precision: 2, of: limitCoin })}</Text>
          <Text style={style.coin}>{limitCoin}</Text>
        </View>
      </ContentBesideCard>
      {hasLimit && (
        <>
          <FractionBar
            share={used / limit}
            color={isReached ? colorWarning : undefined}
            height={8}
            style={style.share}
          />
          <View style={style.line}>
            <Text style={style.label}>{st('card_limit_of', { limit: formatAmount(limit, limitCoin) })}</Text>
            {!isReached && (
              <Text style={style.label}>
                {st('card_limit_left', { amount: formatAmount(limit - used, limitCoin) })}
              </Text>
            )}
          </View>
        </>
      )}
      {isReached && (
        <View role="status" style={style.notice}>
          <Text style={style.warning}>{st('card_limit_reached')}</Text>
          <View style={style.rule} />
          <Text style={style.warning}>{st('card_limit_refused')}</Text>
        </View>
      )}
    </View>
  );
};

interface Props {
  card: Card;
  limits: SpendingLimits;
  /** The limits were loaded after the page was opened, and aren't stored copies. */
  isFromServer: boolean;
  /** Reloads the limits. Set only after an error. */
  onRetry?: () => unknown;
}

const Limits = ({ card, limits, isFromServer, onRetry }: Props) => {
  const st = useStr();
  const style = useStyle(styles);
  const { formatAmount } = useCardFigures();
  const { card_id, issuer } = card;
  const isBusy = useBusy(`card/${card_id}`);
  // `displayed`: the limits that the user saw before editing them. `changeCard` compares them with the latest ones before saving,
  // as another device may have changed them.
  const { displayed, recordEdit, recordSaved } = useDisplayedSetting(limitsOf(limits));
  /** Typed text of a limit, or the stored limit if the user hasn't edited it. */
  const textOf = (enteredLimits: Partial<EnteredLimits>, period: Period) =>
    enteredLimits[period] ?? String(limits[period].amount_limit);
  const applyEdits = (enteredLimits: Partial<EnteredLimits>): EnteredLimits => {
    const digitsOf = (period: Period) => NumberInputParseValue(textOf(enteredLimits, period));
    return { TRANSACTION: digitsOf('TRANSACTION'), DAY: digitsOf('DAY'), MONTH: digitsOf('MONTH') };
  };
  const form = useActionForm<Partial<EnteredLimits>>({
    initialValues: {},
    validate: (enteredLimits) => checkLimits(applyEdits(enteredLimits), limits),
    onFinished: async (enteredLimits) => {
      const { TRANSACTION, DAY, MONTH } = applyEdits(enteredLimits);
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
  const areErrorsShown = Object.keys(form.errors).length > 0;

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
          // Shown while typing.
          if (problems[period] === 'aboveMaximum') return maximumText;
          return areErrorsShown ? notWholeText : undefined;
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
    <Limits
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
  spent: { gap: 8, paddingBottom: 4 },
  label: { ...font.body, color: t.secondary, fontVariant: ['tabular-nums'] },
  amount: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'baseline', columnGap: 6 },
  total: { ...font.figure, fontWeight: '600', color: t.accent, fontVariant: ['tabular-nums'] },
  coin: { ...font.body, color: t.secondary },
  share: { marginTop: 8 },
  line: { flexDirection: 'row', flexWrap: 'wrap', justifyContent: 'space-between', columnGap: 12 },
  notice: {
    alignSelf: 'flex-start',
    flexDirection: 'row',
    alignItems: 'center',
    gap: 8,
    paddingHorizontal: 12,
    paddingVertical: 6,
    borderRadius: 16,
    backgroundColor: t.primaryL1,
  },
  warning: { flexShrink: 1, ...font.label, color: t.colorWarning },
  rule: { width: 1, height: 12, backgroundColor: t.colorWarning, opacity: 0.4 },
  tips: { gap: 8 },
  tip: { ...font.label, color: t.secondary },
  support: { ...font.body, fontWeight: '600', color: t.link },
}));
