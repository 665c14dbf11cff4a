/*
 * Shows a percentage as text and swaps it for a number field while it is being edited. The value
 * lives in the parent: typed text goes out through `onChange` and comes back as `share`, and the
 * component itself keeps just the flag for the open field. Each render checks `share` again, and
 * the result drives the error text, the field's error state and the button together.
 */
import Check from 'lucide-react-native/icons/check';
import Pencil from 'lucide-react-native/icons/pencil';
import { useState } from 'react';
import { Text, View } from 'react-native';
import { useNum } from '@/base/texts/numbers';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { profitShareProblem } from '@/bot/change/publish/publishing';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { FormError } from '@/component/form/FormError';
import { TradeInputV2 } from '@/component/form/number/TradeInputV2';
import { SafeDecimal } from '@/network/number/SafeDecimal';

interface Props {
  /** Typed percentage. */
  share: string;
  /**
   * Gets the text even when `profitShareProblem` rejects it, so the receiver has to check it
   * before sending.
   */
  onChange: (share: string) => void;
}

/** The owner's share of the profits of users who copy the bot, with a button to edit it. */
export const ShareField = ({ share, onChange }: Props) => {
  const st = useStr();
  // Percent style multiplies by 100, so the share is divided first: 12.5 is passed as 0.125.
  const num = useNum();
  const style = useStyle(styles);
  const { accent } = useTheme();
  // Closing the field neither saves nor reverts anything, since the parent already has the typed
  // text.
  const [isEditing, setEditing] = useState(false);
  // `undefined` means that the share is acceptable. With 60, the text is "At most 50%" and the
  // button is disabled, so the field stays open until the number is corrected.
  const problem = profitShareProblem(share);
  const Icon = isEditing ? Check : Pencil;
  return (
    <View style={style.box}>
      <View style={style.row}>
        {isEditing ? (
          <TradeInputV2
            label={st('bot_publish_share')}
            value={share}
            onTextChanged={onChange}
            precision={2}
            suffix="%"
            isError={problem !== undefined}
            style={style.field}
          />
        ) : (
          <>
            <Text style={style.title}>{st('bot_publish_share')}</Text>
            <Text style={style.value}>{num(new SafeDecimal(share).div(100), { style: 'percent' })}</Text>
          </>
        )}
        <TouchableOpacity
          role="button"
          aria-label={st(isEditing ? 'share_settings_take' : 'share_settings_edit')}
          disabled={problem !== undefined}
          onPress={() => setEditing(!isEditing)}
          style={style.button}
        >
          <View style={style.pill}>
            <Icon size={16} color={accent} />
          </View>
        </TouchableOpacity>
      </View>
      <FormError text={problem} />
    </View>
  );
};

/**
 * The button's touch area of 44 by 44 is larger than the visible pill of 36 by 28.
 */
const styles = createStyles((t) => ({
  box: { gap: 4, paddingVertical: 4 },
  row: { minHeight: 48, flexDirection: 'row', alignItems: 'center', gap: 8 },
  title: { flex: 1, ...font.body, color: t.accent },
  value: {
    ...font.title,
    fontWeight: '600',
    fontVariant: ['tabular-nums'],
    color: t.accent,
  },
  field: { flex: 1, backgroundColor: t.bg },
  button: { width: 44, height: 44, alignItems: 'flex-end', justifyContent: 'center' },
  pill: {
    width: 36,
    height: 28,
    borderRadius: 14,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: t.frame,
  },
}));
