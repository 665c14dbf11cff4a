/*
 * Shows the trusted entries of the address book below the switch for the whitelist. Pressing the
 * switch only opens a sheet; its confirm button sends the request, and the end of the request
 * reloads the address book. The state of the switch is read from the loaded data, so it follows
 * the reload and not the press.
 */
import { useState } from 'react';
import { Text, View } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { ButtonRow } from '@/component/button/ButtonRow';
import { NamedSwitch } from '@/component/choice/NamedSwitch';
import { appSheet } from '@/component/sheet/appSheet';
import { SettingsBottomSheetTitle } from '@/component/sheet/SheetTitle';
import { toast } from '@/component/toast/toast';
import { Constants } from '@/platform/build/constants';
import { refreshAddressBook, setWhiteListOn, useAddressBook } from '@/wallet/addressBook/addressBook';
import { rejectionText } from '@/wallet/withdrawal/walletErrors';
import { BaseAddressBookList } from './BaseAddressBookList';

/** Explains the whitelist before it is turned on or off. */
const SwitchSheet = ({
  isOn: isWhiteListOn,
  onClose,
  onConfirm,
}: {
  /**
   * The current state, not the wanted one: `true` selects the texts for turning the whitelist off.
   */
  isOn: boolean;
  onClose: () => void;
  onConfirm: () => void;
}) => {
  const st = useStr();
  const style = useStyle(styles);
  return (
    <View style={style.sheet}>
      <SettingsBottomSheetTitle
        text={st(isWhiteListOn ? 'address_book_white_off_title' : 'address_book_white_on_title')}
      />
      <Text style={style.text}>
        {st(isWhiteListOn ? 'address_book_white_off_text' : 'address_book_white_on_text')}
      </Text>
      <ButtonRow
        actions={[
          { text: st('grid_dialog_button_no'), onPress: onClose },
          {
            text: st(isWhiteListOn ? 'address_book_white_off_button' : 'word_turn_on'),
            onPress: onConfirm,
          },
        ]}
      />
    </View>
  );
};

/** Trusted addresses, and the switch that limits withdrawals to them. If they fail to load, `AddressBookPage` shows an error. */
export const WhiteAddressBookPage = () => {
  const st = useStr();
  const { data, isLoading } = useAddressBook();
  const [isBusy, setBusy] = useState(false);
  // Without data, `false` means unknown, not off. The switch is disabled in that case, so this
  // value can't be toggled by mistake.
  const isWhiteListOn = data?.isWhiteListOn ?? false;
  // Closes the sheet and disables the switch before the request is sent, so that no second change
  // is started while the first is running.
  const toggleWhiteList = () => {
    appSheet.dismissAll();
    setBusy(true);
    setWhiteListOn(!isWhiteListOn)
      .subscribe({ error: (error: unknown) => toast(rejectionText(error, st)) })
      .add(() => {
        setBusy(false);
        // Reloaded after errors, too, as a lost response may have been a success.
        refreshAddressBook();
      });
  };
  // The sheet keeps the values of the render that opened it, so its texts match the request: if
  // the whitelist was on, the sheet explains turning it off, and confirming sends `false`.
  const ask = () =>
    appSheet.push({
      content: <SwitchSheet isOn={isWhiteListOn} onClose={appSheet.dismissAll} onConfirm={toggleWhiteList} />,
    });
  return (
    <View style={{ flex: 1 }}>
      <NamedSwitch
        title={st('address_book_white_only')}
        value={isWhiteListOn}
        disabled={!data || isBusy}
        onChange={ask}
        style={{ minHeight: 58, paddingHorizontal: 16 }}
      />
      <BaseAddressBookList
        type="white"
        loading={isLoading}
        addressBook={data?.entries.filter(({ isTrusted }) => isTrusted) ?? []}
      />
    </View>
  );
};

const styles = createStyles((t) => ({
  sheet: { gap: 12, padding: 16, paddingBottom: Constants.bottomOffset, backgroundColor: t.card },
  text: { ...font.body, color: t.secondary },
}));
