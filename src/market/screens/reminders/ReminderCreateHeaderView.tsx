/*
 * Shows the live price of a pair and collects the condition of a new alert: type, value and
 * whether it repeats. The type determines the unit, and the unit in turn determines the suffix,
 * the precision and the placeholder of the field. Each render checks the input against the latest
 * price, and the result controls the button, the keyboard's submit action and the error text.
 * Creating an alert converts the condition to the traded pair and sends it. Guests see the same
 * form, but its button asks them to sign in.
 */
import ChevronDown from 'lucide-react-native/icons/chevron-down';
import { useState } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { navigate } from '@/base/route/navigation';
import { useNum } from '@/base/texts/numbers';
import { useStr } from '@/base/texts/translate';
import { corner } from '@/base/theme/corner';
import { font } from '@/base/theme/font';
import { useTheme } from '@/base/theme/styles';
import type { Theme } from '@/base/theme/theme';
import { ForwardLink } from '@/component/button/ForwardLink';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { VButton, VButtonType } from '@/component/button/VButton';
import { VelkorSwitch } from '@/component/choice/VelkorSwitch';
import { NumberInput } from '@/component/form/number/NumberInput';
import { ProgressHud } from '@/component/progress/ProgressHud';
import { appSheet } from '@/component/sheet/appSheet';
import { SheetContentWrap } from '@/component/sheet/SheetContentWrap';
import { DottedUnderlineText } from '@/component/text/DottedUnderlineText';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { priceFormat } from '@/market/pair/priceFormat';
import { useDisplayedTicker } from '@/market/ticker/useDisplayedTicker';
import { changeColor } from '@/market/views/pair/changeColor';
import { displayCoinsOf } from '@/market/views/pair/displayCoinsOf';
import { SymbolName } from '@/market/views/pair/SymbolName';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import type { ReminderType } from './Reminder';
import { reminderTypes } from './Reminder';
import { toTradedCondition, unitOf, validateCondition } from './reminderTypes';
import { ReminderTypeSelectView } from './ReminderTypeSelectView';
import { setReminder } from './useReminders';

/**
 * With askToSignIn set, the button is always enabled, submitting from the keyboard does nothing,
 * and the link to the notification settings is hidden.
 */
interface Props {
  symbol: ExchangeSymbol;
  /** Only for guests: replaces the action of the button. */
  askToSignIn?: () => void;
}

/** Current price of a pair, and the form for a new price alert. */
export const ReminderCreateHeaderView = ({ symbol, askToSignIn }: Props) => {
  const st = useStr();
  const num = useNum();
  const theme = useTheme();
  // The ticker as displayed, so for coin-margined pairs the price here and the value that the user
  // types are on the same, inverted scale.
  const ticker = useDisplayedTicker(symbol);
  const [type, setType] = useState<ReminderType>('price_above');
  // Turns true once the user picks a type in the sheet and stays so. From then on, typing no
  // longer changes the type.
  const [isTypeSelected, setTypeSelected] = useState(false);
  // Kept as the typed text, not as a number, so an empty field can be told from 0 and no digits
  // are lost.
  const [value, setValue] = useState('');
  const [repeat, setRepeat] = useState(false);

  // NaN stands for a missing ticker. It is shown as two dashes, and each comparison with it is
  // false.
  const { latest = Number.NaN, changePercent = Number.NaN } = ticker ?? {};
  const style = createHeaderStyle(theme, changeColor(changePercent, theme));
  const { base, quote, precision } = symbol;
  // Two types are about a price and two about a percentage. Switching within one unit keeps the
  // typed value, switching between them clears it.
  const unit = unitOf(type);
  const isPrice = unit === 'price';
  const suffix = isPrice ? displayCoinsOf(symbol).quote : '%';
  // Also set for an empty field. That disables the button, but shows no error.
  const problem = validateCondition(type, value, latest);
  // create does not check the input itself, so whatever calls it has to check this first, as the
  // button and the submit action do. The price takes part in the check, so the answer can change
  // while the user types nothing.
  const canCreate = !askToSignIn && problem === undefined;
  const typeTitle = st(`reminder_type_${type}`);

  // The content is built when the sheet opens and keeps the type and unit of that moment. That
  // suffices, as a choice closes the sheet at once.
  const openTypeSheet = () =>
    appSheet.push({
      content: (
        <SheetContentWrap
          title={st('reminder_type')}
          onClose={appSheet.dismissAll}
          content={
            <ReminderTypeSelectView
              items={reminderTypes.map((option) => ({
                title: st(`reminder_type_${option}`),
                isHighLight: option === type,
              }))}
              onItemPress={(index) => {
                // The items are listed in the order of reminderTypes, so the index of the pressed
                // one leads back to its type. An index without a type keeps the current one.
                const selectedType = reminderTypes[index] ?? type;
                // Don't interpret a price as a percentage, or the reverse.
                if (unitOf(selectedType) !== unit) setValue('');
                setType(selectedType);
                // Set even if the user confirms the type that was already selected: that too is a
                // decision which typing must not override.
                setTypeSelected(true);
                appSheet.dismissAll();
              }}
            />
          }
        />
      ),
    });

  const changeValue = (text: string) => {
    // Comes before the early return, because the text has to be stored whether or not the type
    // follows it.
    setValue(text);
    // Until the user selects a type, the price determines whether the alert is for a rise or a fall.
    if (!isPrice || isTypeSelected) return;
    // With a latest price of 100, typing 95 passes through 9 and 95, both below the market, and a
    // further digit makes it 950, which is above. An empty field is excluded because Number('') is
    // 0 and would count as below. Without a known price the comparison is false and the type is
    // price_above.
    const isBelowMarket = text !== '' && Number(text) < latest;
    setType(isBelowMarket ? 'price_below' : 'price_above');
  };

  // Sends the alert while the progress display covers the wait. For a coin-margined pair, an alert
  // above a displayed 50000 is one below 0.00002 for the traded pair, so type and value have to be
  // converted together and sent as one condition.
  const create = async () => {
    ProgressHud.show();
    // Coin-margined pairs are displayed inverted, but the server compares prices of the traded pair.
    const condition = toTradedCondition(symbol, { type, value: new SafeDecimal(value).toFixed() });
    // The alert carries the pair's own coin names, not the display names that the suffix of the
    // field uses.
    const isCreated = await setReminder({ base, quote, ...condition, repeat });
    // Clearing the field also disables the button, so a second tap does not create the same alert
    // again. After a failure the value stays, ready for another attempt.
    if (isCreated) setValue('');
    ProgressHud.dismiss();
  };

  // The problem is shown only once something is typed, and announced politely so that a screen
  // reader does not interrupt the typing. The price field accepts the decimals of the pair, the
  // percentage field two.
  return (
    <View style={style.header}>
      <View>
        <View style={style.figures}>
          <Text style={style.price}>{Number.isFinite(latest) ? num(latest, priceFormat(symbol)) : '--'}</Text>
          <Text style={style.change}>
            {Number.isFinite(changePercent)
              ? num(changePercent, { style: 'percent', precision: 2, pad: true, sign: 'always' })
              : '--'}
          </Text>
        </View>
        <SymbolName symbol={symbol} />
      </View>
      <View>
        <NumberInput
          aria-label={typeTitle}
          placeholder={st(isPrice ? 'word_price' : 'word_change')}
          value={value}
          precision={isPrice ? precision : 2}
          maxLength={24}
          suffix={suffix}
          onTextChanged={changeValue}
          onSubmitEditing={canCreate ? create : undefined}
          style={style.field}
          inputStyle={style.input}
        />
        {value !== '' && problem && (
          <Text aria-live="polite" style={style.problem}>
            {st(problem)}
          </Text>
        )}
      </View>
      <TouchableOpacity
        aria-label={`${st('reminder_type')}: ${typeTitle}`}
        onPress={openTypeSheet}
        style={[style.field, style.type]}
      >
        <Text numberOfLines={1} style={style.typeTitle}>
          {typeTitle}
        </Text>
        <ChevronDown size={16} color={theme.secondary} />
      </TouchableOpacity>
      <View style={style.line}>
        <View style={style.lineName}>
          <DottedUnderlineText
            value={st('reminder_repeat')}
            tip={st('reminder_repeat_tip')}
            textStyle={style.lineText}
          />
        </View>
        <VelkorSwitch aria-label={st('reminder_repeat')} value={repeat} onValueChange={setRepeat} />
      </View>
      <VButton
        type={VButtonType.primary}
        text={st(askToSignIn ? 'word_sign_in' : 'reminder_create')}
        disabled={!askToSignIn && !canCreate}
        onPress={askToSignIn ?? create}
        style={style.button}
      />
      {!askToSignIn && (
        <ForwardLink
          isSubtle
          role="link"
          text={st('reminder_arrives')}
          onPress={() => navigate('ReminderSettingPage')}
        />
      )}
    </View>
  );
};

/** Created on each render, as it contains the colour of the current price change. */
const createHeaderStyle = (t: Theme, color: string) =>
  StyleSheet.create({
    header: { padding: 16, gap: 16 },
    figures: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', columnGap: 8 },
    price: { ...font.figure, fontWeight: 'bold', fontVariant: ['tabular-nums'], color },
    change: { ...font.body, fontWeight: '600', fontVariant: ['tabular-nums'], color },
    field: { height: 46, borderRadius: corner.control, paddingHorizontal: 12 },
    input: { fontSize: 16 },
    problem: { marginTop: 4, ...font.label, color: t.error },
    type: {
      flexDirection: 'row',
      alignItems: 'center',
      gap: 8,
      borderWidth: 1,
      borderColor: t.outline,
    },
    typeTitle: { flex: 1, fontSize: 16, color: t.accent },
    line: { minHeight: 44, flexDirection: 'row', alignItems: 'center' },
    lineName: { flex: 1 },
    lineText: { ...font.body, color: t.accent },
    button: { minHeight: 46 },
  });
