import ChevronDown from 'lucide-react-native/icons/chevron-down';
import ChevronUp from 'lucide-react-native/icons/chevron-up';
import { useState } from 'react';
import { Text, View } from 'react-native';
import { corner } from '@/base/theme/corner';
import { font } from '@/base/theme/font';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { showExplanation } from '@/component/alert/showExplanation';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { FormError } from '@/component/form/FormError';
import { NumberInput } from '@/component/form/number/NumberInput';
import { DottedUnderlineText } from '@/component/text/DottedUnderlineText';
import type { DCAutoSubOrderType } from '@/earn/dual/bot/autoTerms';
import { getBoundInputLabels } from '@/earn/dual/strategies/checks';
import { type Field, type Inputs, titleOf } from '@/earn/dual/strategies/fields';
import { fieldText } from '@/earn/dual/strategies/fieldText';
import { fieldsOf, strategies } from '@/earn/dual/strategies/strategies';
import { DualCoinType } from '@/earn/dual/terms';
import { useDualTexts } from '@/earn/screens/dual/useDualTexts';

interface Props {
  kind: DCAutoSubOrderType;
  /** Whether the bot starts by selling the base coin, or by buying it. */
  side: DualCoinType;
  /** Currency of the prices. */
  currency: string;
  inputs: Inputs;
  onChange: (inputs: Inputs) => void;
  /** Shows only the parameters that can be changed while the bot is running. */
  isRunning?: boolean;
}

const decimals = { price: undefined, percent: 2, days: 0 };

/**
 * Form fields for the parameters of a dual investment bot. It makes one investment after another. Each pays interest, and sells or
 * buys a coin at a fixed price if the market has reached it at the end. The optional limits are collapsed to a summary at first.
 */
export const StrategyFields = ({ kind, side, currency, inputs, onChange, isRunning = false }: Props) => {
  const { st, nameOf } = useDualTexts();
  const style = useStyle(styles);
  const { secondary } = useTheme();
  const [isExpanded, setExpanded] = useState(false);
  const bounds = getBoundInputLabels(kind, side, inputs, st);
  const units = { price: nameOf(currency), percent: '%', days: st('dual_days') };

  const renderField = (field: Field) => {
    const { name, unit, tip, isRequired, suggestions = [] } = field;
    const label = st(titleOf(field, side));
    // The values that these three accept depend on the other fields.
    const bound = name === 'sellPrice' || name === 'floor' || name === 'ceiling' ? bounds[name] : undefined;
    // Without a price or distance for selling, the bot sells at any gain. All other empty fields set no limit.
    const emptyText = field.side === DualCoinType.base ? 'dual_any_gain' : 'dual_no_limit';
    const change = (value: string) => onChange({ ...inputs, [name]: value });
    return (
      <View key={name} style={style.field}>
        {tip ? (
          <DottedUnderlineText
            value={label}
            onPress={() => showExplanation({ title: label, content: st(tip) })}
          />
        ) : (
          <Text style={style.label}>{label}</Text>
        )}
        <NumberInput
          aria-label={label}
          aria-invalid={bound?.isInvalid ?? false}
          placeholder={isRequired ? undefined : st(emptyText)}
          value={inputs[name] ?? ''}
          precision={decimals[unit]}
          onTextChanged={change}
          rightText={units[unit]}
          style={[style.input, bound?.isInvalid && style.wrong]}
          inputStyle={style.number}
        />
        {bound?.isInvalid && <FormError text={bound.label} />}
        {suggestions.length > 0 && (
          <View style={style.picks}>
            {suggestions.map((value) => (
              <TouchableOpacity
                key={value}
                aria-label={`${fieldText(field, value, currency)}, ${label}`}
                hitSlop={{ top: 6, bottom: 6 }}
                onPress={() => change(value)}
                style={[style.pick, inputs[name] === value && style.picked]}
              >
                <Text style={style.pickText}>{fieldText(field, value, currency)}</Text>
              </TouchableOpacity>
            ))}
          </View>
        )}
      </View>
    );
  };

  const fields = fieldsOf(kind, side).filter(({ canChange }) => canChange || !isRunning);
  // The first field is what the bot aims for, such as a price. Cycle bots, which buy and sell in turns, have one for each. The
  // rest are limits.
  const targetCount = strategies[kind].isCycle ? 2 : 1;
  // Only few fields can be changed while the bot is running, so none of them are collapsed.
  const alwaysVisibleCount = isRunning ? fields.length : targetCount;
  const limits = fields.slice(alwaysVisibleCount);
  const limitTexts = limits.flatMap((field) => {
    const value = inputs[field.name];
    return value ? [`${st(titleOf(field, side))}: ${fieldText(field, value, currency)}`] : [];
  });
  // The limits stay expanded while one of them is invalid.
  const isMissing = ({ isRequired, name }: Field) => isRequired && !inputs[name];
  const hasInvalidLimit = bounds.floor.isInvalid || bounds.ceiling.isInvalid || limits.some(isMissing);
  const isOpen = isExpanded || hasInvalidLimit;
  const Arrow = isOpen ? ChevronUp : ChevronDown;
  return (
    <View style={style.all}>
      <View style={style.fields}>{fields.slice(0, alwaysVisibleCount).map(renderField)}</View>
      {limits.length > 0 && (
        <View>
          <TouchableOpacity
            aria-expanded={isOpen}
            disabled={hasInvalidLimit}
            onPress={() => setExpanded(!isOpen)}
            style={style.head}
          >
            <View style={style.sum}>
              <Text style={style.title}>{st('dual_limits')}</Text>
              {!isOpen && <Text style={style.label}>{limitTexts.join(' · ') || st('dual_no_limit')}</Text>}
            </View>
            {!hasInvalidLimit && <Arrow size={20} color={secondary} />}
          </TouchableOpacity>
          {isOpen && <View style={style.fields}>{limits.map(renderField)}</View>}
        </View>
      )}
    </View>
  );
};

const styles = createStyles((t) => ({
  all: { gap: 8 },
  fields: { flexDirection: 'row', flexWrap: 'wrap', columnGap: 12, rowGap: 16 },
  field: { flexGrow: 1, flexBasis: '44%', gap: 8 },
  label: { ...font.label, color: t.secondary },
  input: { height: 48, borderRadius: corner.control },
  wrong: { borderColor: t.error },
  number: { fontSize: 16, fontWeight: '600' },
  picks: { flexDirection: 'row', gap: 8 },
  pick: {
    flexGrow: 1,
    height: 32,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: corner.control,
    borderWidth: 1,
    borderColor: t.fill,
    backgroundColor: t.fill,
  },
  picked: { borderColor: t.accent },
  pickText: { ...font.label, color: t.accent, fontVariant: ['tabular-nums'] },
  head: { minHeight: 48, flexDirection: 'row', alignItems: 'center', gap: 12 },
  sum: { flex: 1, gap: 2 },
  title: { ...font.body, fontWeight: '600', color: t.accent },
}));
