import { Text, View } from 'react-native';
import { useParams } from '@/base/route/useParams';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { changeCard } from '@/card/changeCard';
import { useActionForm } from '@/card/form/useActionForm';
import { checkAutoTransfer, withDefaults } from '@/card/money/autoTransfer';
import { useStoredSetting } from '@/card/money/storedSetting';
import { useGetAutoTransferConfigList } from '@/card/money/transferSources';
import { useDisplayedSetting } from '@/card/money/useDisplayedSetting';
import { payCardApi } from '@/card/requests';
import type { AutoTransfer as Setting, Card } from '@/card/terms';
import { useCardFigures } from '@/card/useCardFigures';
import { ContentBesideCard } from '@/card/views/ContentBesideCard';
import { useBusy, useFormKey } from '@/change/busy';
import { reportOutcome } from '@/change/reportOutcome';
import { ButtonRow } from '@/component/button/ButtonRow';
import { NumberInputParseValue } from '@/component/form/number/parseNumberInput';
import { StaleNotice } from '@/component/list/StaleNotice';
import { PageLoadingOrError } from '@/component/loading/PageLoadingOrError';
import { TagView } from '@/component/text/TagView';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { CardForm } from './CardForm';
import { OwnerPage } from './OwnerPage';
import { SourceOrder } from './SourceOrder';
import { WholeAmountField } from './WholeAmountField';

/** When the card's balance falls to `trigger_amount`, `transfer_amount` is transferred to it. */
type Amounts = Pick<Setting, 'coin' | 'trigger_amount' | 'transfer_amount'>;

/** Bar with the balance before and after an automatic transfer. */
const BalanceBar = ({ coin, trigger_amount, transfer_amount }: Amounts) => {
  const style = useStyle(styles);
  const { formatAmount } = useCardFigures();
  const after = new SafeDecimal(trigger_amount).plus(transfer_amount);
  return (
    <View aria-hidden style={style.bars}>
      <View style={[style.part, { flexGrow: Number(trigger_amount) || 1 }]}>
        <View style={[style.bar, style.low]} />
        <Text style={style.amountLabel}>{formatAmount(trigger_amount, '')}</Text>
      </View>
      <View style={[style.part, { flexGrow: Number(transfer_amount) || 1 }]}>
        <View style={[style.bar, style.high]} />
        <Text style={style.amountLabel}>{formatAmount(after, coin)}</Text>
      </View>
    </View>
  );
};

interface Props {
  card: Card;
  setting: Setting;
  /** False for the phone's copy from the last visit. It can be outdated, so nothing can be saved yet. */
  isFromServer: boolean;
  /** Reloads the setting. Set only after an error. */
  onRetry?: () => unknown;
}

/**
 * Form of the page. `setting` is the server's latest state, which polling updates while the user edits. The form only stores the
 * edited fields: `applyEdits` adds them to `setting`.
 */
export const AutoTransfer = ({ card, setting, isFromServer, onRetry }: Props) => {
  const st = useStr();
  const style = useStyle(styles);
  const { formatAmount } = useCardFigures();
  const { list, loading, refresh } = useGetAutoTransferConfigList(card.issuer);
  const { card_id, issuer } = card;
  const isBusy = useBusy(`card/${card_id}`);
  // `displayed`: values on which the user's edits are based. If another device has changed them since, nothing is saved.
  const { displayed, recordEdit, recordSaved } = useDisplayedSetting(setting);
  const save = async (newSetting: Setting, successText: string) => {
    const choice = { ...newSetting, card: { card_id, issuer }, displayed };
    const { status } = await changeCard('setAutoTransfer', choice, { onOutcome: reportOutcome(successText) });
    if (status === 'accepted') recordSaved(newSetting);
  };

  // Values that the user hasn't edited keep their current state. Submitting the form always turns the transfers on.
  const applyEdits = (edited: Partial<Setting>): Setting => {
    const newSetting = { ...setting, ...edited, enabled: true };
    return {
      ...newSetting,
      trigger_amount: NumberInputParseValue(newSetting.trigger_amount),
      transfer_amount: NumberInputParseValue(newSetting.transfer_amount),
    };
  };
  const form = useActionForm<Partial<Setting>>({
    initialValues: {},
    validate: (edited) => checkAutoTransfer(applyEdits(edited)),
    onFinished: (edited) => {
      const successText = setting.enabled
        ? 'pay_card_auto_transfer_edit_success'
        : 'pay_card_auto_transfer_open_success';
      return save(applyEdits(edited), st(successText));
    },
  });
  const edit = (name: keyof Setting, newValue: Partial<Setting>) => {
    // Stores the value before the edit, for `displayed`.
    recordEdit(name);
    form.setValues(newValue);
  };
  const newSetting = applyEdits(form.values);
  const { coin, trigger_amount, transfer_amount } = newSetting;
  const problems = checkAutoTransfer(newSetting);
  // `newSetting` is always enabled. If transfers are off, it therefore differs even without edits, and the user can turn them on.
  // Texts can be compared, as both objects have the same order of keys.
  const isChanged = JSON.stringify(newSetting) !== JSON.stringify(setting);
  const hasFailedToSubmit = Object.keys(form.errors).length > 0;
  const problemOf = (name: 'trigger_amount' | 'transfer_amount') => {
    const problem = problems[name];
    if (problem === 'notWhole') return st('card_money_whole');
    if (problem === 'belowTrigger')
      return st('card_auto_more', { least: formatAmount(trigger_amount, coin) });
    return undefined;
  };
  const fieldOf = (name: 'trigger_amount' | 'transfer_amount') => ({
    // As typed. `newSetting` has the parsed number.
    value: form.values[name] ?? setting[name],
    coin,
    onChange: (text: string) => edit(name, { [name]: text }),
    // The field shows a `problem` once the user has left it, and an `error` at once: after an attempt to save invalid amounts.
    problem: problemOf(name),
    error: hasFailedToSubmit ? problemOf(name) : undefined,
  });

  return (
    <CardForm
      onRetry={onRetry}
      footer={
        <ButtonRow
          actions={[
            ...(setting.enabled
              ? [
                  {
                    text: st('card_auto_close'),
                    disabled: !isFromServer || isBusy || form.isPending,
                    onPress: () => void save({ ...setting, enabled: false }, st('card_auto_closed')),
                  },
                ]
              : []),
            {
              text: st(setting.enabled ? 'card_auto_save' : 'word_turn_on'),
              loading: isBusy || form.isPending,
              disabled: !isFromServer || !isChanged,
              onPress: () => void form.submit(),
            },
          ]}
        />
      }
    >
      <ContentBesideCard card={card}>
        <TagView style={[style.state, setting.enabled && style.on]}>
          {st(setting.enabled ? 'card_auto_is_on' : 'card_auto_is_off')}
        </TagView>
        <Text style={style.title}>
          {st('card_auto_picture', {
            trigger: formatAmount(trigger_amount, coin),
            amount: formatAmount(transfer_amount, coin),
          })}
        </Text>
      </ContentBesideCard>
      <BalanceBar {...newSetting} />
      <View style={style.box}>
        <WholeAmountField label={st('card_auto_trigger')} {...fieldOf('trigger_amount')} />
        <WholeAmountField label={st('card_auto_amount')} {...fieldOf('transfer_amount')} />
        <Text role="heading" style={style.name}>
          {st('card_auto_sources')}
        </Text>
        <SourceOrder
          chosen={newSetting.transfer_source_list}
          offered={list}
          onChange={(transfer_source_list) => edit('transfer_source_list', { transfer_source_list })}
        />
        {!list && !loading && (
          <View style={style.notice}>
            <StaleNotice text={st('card_auto_sources_failed')} onRetry={() => void refresh()} />
          </View>
        )}
      </View>
      <Text style={style.text}>{st('card_auto_text')}</Text>
    </CardForm>
  );
};

const AutoTransferOfCard = ({ card }: { card: Card }) => {
  const { data, error, refetch } = useStoredSetting('auto_transfer', card, payCardApi.getAutoUpsert(card));
  // Changes if another device has edited the setting: the form then opens again.
  const formKey = useFormKey(`card/${card.card_id}`);
  if (!data) return <PageLoadingOrError isLoading={!error} error={error} onRetry={refetch} />;
  return (
    <AutoTransfer
      key={formKey}
      card={card}
      setting={withDefaults(data.setting)}
      isFromServer={data.isFromServer}
      onRetry={error ? refetch : undefined}
    />
  );
};

/** Settings for automatic transfers to a card when its balance is low. */
export default function PayCardAutoTransfer() {
  return (
    <OwnerPage title={useStr()('card_auto_title')} card_id={useParams('PayCardAutoTransfer')?.card_id}>
      {(card) => <AutoTransferOfCard key={card.card_id} card={card} />}
    </OwnerPage>
  );
}

const styles = createStyles((t) => ({
  state: { alignSelf: 'flex-start', marginBottom: 6, paddingHorizontal: 6 },
  on: { color: t.green },
  title: { ...font.title, fontWeight: '600', color: t.accent, fontVariant: ['tabular-nums'] },
  bars: { flexDirection: 'row', gap: 2 },
  part: { flexBasis: 0, minWidth: 64, gap: 6 },
  bar: { height: 12 },
  low: { borderStartStartRadius: 6, borderEndStartRadius: 6, backgroundColor: t.frame },
  high: { borderStartEndRadius: 6, borderEndEndRadius: 6, backgroundColor: t.green },
  amountLabel: {
    ...font.label,
    textAlign: 'right',
    color: t.secondary,
    fontVariant: ['tabular-nums'],
  },
  box: { gap: 16, padding: 16, borderWidth: 0.5, borderRadius: 10, borderColor: t.secondarySub },
  notice: { marginHorizontal: -16 },
  name: { ...font.body, fontWeight: '600', color: t.accent },
  text: { ...font.label, color: t.secondary },
}));
