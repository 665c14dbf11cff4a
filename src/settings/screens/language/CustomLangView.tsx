/*
 * Shows a sheet with one input for an address, from which `downLangSource` loads a language while
 * an overlay displays the progress. The button and the keyboard's submit key both run `add`, which
 * checks the address, downloads and then reports the locale to the caller. The component doesn't
 * close itself: that is up to the two callbacks.
 */
import { getStringAsync } from 'expo-clipboard';
import { useState } from 'react';
import { Text, View } from 'react-native';
import { downLangSource } from '@/base/texts/downLangSource';
import { useStr } from '@/base/texts/translate';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { CustomInput } from '@/component/form/CustomInput';
import { ProgressHud } from '@/component/progress/ProgressHud';
import { SheetFrame } from '@/component/sheet/SheetFrame';
import { toast, toastError } from '@/component/toast/toast';

interface Props {
  onCancelPress: () => void;
  /** Called with the locale of the added language. */
  onConfirmPress: (locale: string) => void;
}

/** Adds a language by the address of its text file. */
export default function CustomLangView({ onCancelPress, onConfirmPress }: Props) {
  const st = useStr();
  const style = useStyle(styles);
  const theme = useTheme();
  const [address, setAddress] = useState('');
  const [isAddressInvalid, setAddressInvalid] = useState(false);

  const add = async () => {
    // This checks the form only, and a scheme is required: `texts.json` is refused. The submit key
    // can get here with an empty input, although the button is disabled then, and that fails the
    // check too.
    if (!URL.canParse(address.trim())) {
      setAddressInvalid(true);
      return;
    }
    const status = st('language_adding');
    ProgressHud.showProgressWithStatus(0, status);
    try {
      const locale = await downLangSource(address.trim(), (progress) =>
        ProgressHud.showProgressWithStatus(progress, status),
      );
      onConfirmPress(locale);
    } catch {
      // Neither callback runs after a failure, so the sheet isn't told to close and the address
      // stays in the input for another try.
      toast(st('language_failed'));
    } finally {
      // Runs after success and failure alike, or the overlay would remain over the sheet after a
      // failed download.
      ProgressHud.dismiss();
    }
  };
  // Typing, pasting and clearing all go through here, so a changed address loses the error label
  // at once and isn't judged again before the next `add`.
  const change = (text: string) => {
    setAddress(text);
    setAddressInvalid(false);
  };
  const label = isAddressInvalid ? st('language_add_wrong') : st('language_add_address');
  return (
    <SheetFrame
      title={st('language_add')}
      keyboardShouldPersistTaps="handled"
      actions={[
        { text: st('trade_cancel'), onPress: onCancelPress },
        { text: st('trade_enter'), disabled: address === '', onPress: () => void add() },
      ]}
    >
      <CustomInput
        theme={theme}
        label={label}
        aria-invalid={isAddressInvalid}
        value={address}
        onTextChanged={change}
        inputMode="url"
        autoCapitalize="none"
        autoCorrect={false}
        onSubmitEditing={() => void add()}
      />
      <View style={style.helpers}>
        <TouchableOpacity style={style.helper} onPress={() => void getStringAsync().then(change, toastError)}>
          <Text style={style.helperText}>{st('language_add_paste')}</Text>
        </TouchableOpacity>
        {address !== '' && (
          <TouchableOpacity style={style.helper} onPress={() => change('')}>
            <Text style={style.helperText}>{st('input_clear')}</Text>
          </TouchableOpacity>
        )}
      </View>
    </SheetFrame>
  );
}

const styles = createStyles((t) => ({
  helpers: { flexDirection: 'row', gap: 24 },
  helper: { minWidth: 44, minHeight: 44, justifyContent: 'center' },
  helperText: { fontSize: 14, fontWeight: '600', color: t.accent },
}));
