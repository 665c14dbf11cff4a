/*
 * Lists what `parameterRows` derives from a bot, with a value for the next round beside the
 * current one where there is one. Nothing is stored here: a saved change appears once the parent
 * passes a newer `bot`. The button is shown if `botActionsOf` offers `adjustParam`, and hands over
 * to `startBotAction`, which opens the form or explains why the action is blocked.
 */
import { Text, View } from 'react-native';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { VButton } from '@/component/button/VButton';
import { DCAutoActionType, type DualAutoBotOrder } from '@/earn/dual/bot/autoTerms';
import { botActionsOf } from '@/earn/dual/bot/botActions';
import { parameterRows } from '@/earn/dual/strategies/parameterRows';
import { useDualTexts } from '@/earn/screens/dual/useDualTexts';
import { startBotAction } from './startBotAction';

const { adjustParam } = DCAutoActionType;

/** Parameters of a bot, with pending changes. */
export const Params = ({ bot }: { bot: DualAutoBotOrder }) => {
  const { st } = useDualTexts();
  const style = useStyle(styles);
  // A row is keyed by its title, so titles must be unique within a bot. The check against
  // `undefined` lets an empty or zero next value still count as pending.
  return (
    <View>
      {parameterRows(bot).map(({ title, value, next: nextValue }) => (
        <View key={title} style={style.row}>
          <Text style={style.title}>{title}</Text>
          <View style={style.values}>
            <Text style={[style.value, nextValue !== undefined && style.past]}>{value}</Text>
            {nextValue !== undefined && (
              <Text style={style.value}>
                <Text style={style.note}>{st('dual_bot_next_round')} </Text>
                {nextValue}
              </Text>
            )}
          </View>
        </View>
      ))}
      {botActionsOf(bot).includes(adjustParam) && (
        <VButton
          text={st('dual_bot_adjust')}
          onPress={() => startBotAction(bot, adjustParam)}
          style={style.button}
        />
      )}
    </View>
  );
};

/**
 * `past` follows `value` in the style array, so its lighter weight and colour win for the outgoing
 * value.
 */
const styles = createStyles((t) => ({
  row: { flexDirection: 'row', gap: 16, paddingVertical: 12, borderBottomWidth: 1, borderColor: t.divider },
  title: { flexShrink: 0, maxWidth: '55%', ...font.body, color: t.accentSub },
  values: { flex: 1, gap: 2, alignItems: 'flex-end' },
  value: {
    textAlign: 'right',
    ...font.body,
    fontWeight: '600',
    color: t.accent,
    fontVariant: ['tabular-nums'],
  },
  button: { marginTop: 16 },
  past: { fontWeight: '400', color: t.secondary },
  note: { fontSize: 12, fontWeight: '400', color: t.secondary },
}));
