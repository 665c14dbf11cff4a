/*
 * Lets the user type, paste, clear or choose an invitation code, and shows its owner or what is
 * wrong with it. The text belongs to the parent, while this component remembers only the code that
 * was last looked up. Typing changes just the text, so the result is hidden until leaving the
 * field brings both in line again. The buttons and the choice change both at once.
 */
import { getStringAsync } from 'expo-clipboard';
import ChevronDown from 'lucide-react-native/icons/chevron-down';
import CircleX from 'lucide-react-native/icons/circle-x';
import { useState } from 'react';
import { Text, View } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { FormField } from '@/component/form/FormField';
import { showChoice } from '@/component/sheet/CheckItemSheet';
import { toast } from '@/component/toast/toast';
import { useFetchCodeOwnerInfo, useInvitationCodes } from '@/rewards/redPackets/invitationCode';
import { CodeOwner } from './CodeOwner';

interface Props {
  code: string;
  onChange: (code: string) => void;
}

/** Invitation code for users who sign up through the packet. Until the user changes it, the form passes the user's own code. */
export const ShareCodeInput = ({ code, onChange }: Props) => {
  const st = useStr();
  const style = useStyle(styles);
  const { secondary } = useTheme();
  const codes = useInvitationCodes();
  const trimmedCode = code.trim();
  // The code is looked up when the field loses focus, not while the user types.
  const [lookedUpCode, setLookedUpCode] = useState(trimmedCode);
  // Starts with the code of the first render, so a code that is already filled in doesn't need a
  // blur to be looked up.
  const { info, problem } = useFetchCodeOwnerInfo(lookedUpCode);
  // After a lookup of "V1", typing "V12" makes this false, which hides the owner and the problem
  // of "V1". A space typed after "V1" changes nothing, as both sides are trimmed.
  const isLookedUp = lookedUpCode === trimmedCode;
  // For codes that aren't typed: no blur can be relied on to start their lookup.
  const applyCode = (selectedCode: string) => {
    onChange(selectedCode);
    setLookedUpCode(selectedCode.trim());
  };
  const title = st('red_packet_invitation_code');
  const openCodeChoice = () =>
    showChoice({ title, items: codes.map((id) => ({ id, title: id })), chosen: code, onChoose: applyCode });
  const paste = async () => {
    // A failed read of the clipboard is treated like an empty one, as is a text of spaces only.
    // Both end in the toast below.
    const clipboardText = (await getStringAsync().catch(() => '')).trim();
    // The same limit as `maxLength` of the field, which this text doesn't pass through. Of 40
    // characters, the first 32 are kept.
    if (clipboardText) applyCode(clipboardText.slice(0, 32));
    else toast(st('red_packet_paste_error_empty'));
  };
  return (
    <View style={style.field}>
      <FormField
        label={title}
        value={code}
        onChange={onChange}
        maxLength={32}
        onBlur={() => setLookedUpCode(trimmedCode)}
        error={isLookedUp ? problem : undefined}
        button={
          <View style={style.tools}>
            {code !== '' && (
              <TouchableOpacity
                aria-label={st('input_clear')}
                onPress={() => applyCode('')}
                style={style.tool}
              >
                <CircleX size={16} color={secondary} />
              </TouchableOpacity>
            )}
            <TouchableOpacity onPress={() => void paste()} style={style.tool}>
              <Text style={style.paste}>{st('paste_button_text')}</Text>
            </TouchableOpacity>
            {codes.length > 0 && (
              <TouchableOpacity
                aria-label={st('red_packet_own_codes')}
                onPress={openCodeChoice}
                style={style.tool}
              >
                <ChevronDown size={20} color={secondary} />
              </TouchableOpacity>
            )}
          </View>
        }
      />
      {info && isLookedUp && <CodeOwner owner={info} />}
    </View>
  );
};

const styles = createStyles((t) => ({
  field: { gap: 8 },
  tools: { flexDirection: 'row', alignItems: 'center' },
  tool: { minWidth: 40, minHeight: 44, alignItems: 'center', justifyContent: 'center', paddingHorizontal: 4 },
  paste: { ...font.body, fontWeight: '600', color: t.link },
}));
