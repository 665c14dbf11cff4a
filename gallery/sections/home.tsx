/*
 * Shows parts of the home and settings screens: the editor for shortcuts, two message icons and
 * the version dialog. The editor is controlled from here, while the dialog opens in a sheet
 * through `appSheet` when its button is pressed.
 */
import Bot from 'lucide-react-native/icons/bot';
import Gift from 'lucide-react-native/icons/gift';
import PiggyBank from 'lucide-react-native/icons/piggy-bank';
import Wallet from 'lucide-react-native/icons/wallet';
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useTheme } from '@/base/theme/styles';
import { VButton } from '@/component/button/VButton';
import { ClearMessageIcon, SettingMessageIcon } from '@/component/icon/messageIcons';
import { appSheet } from '@/component/sheet/appSheet';
import { HomeQuickEdit } from '@/home/screens/shortcuts/edit/HomeQuickEdit';
import VersionDialog from '@/settings/screens/update/VersionDialog';
import { Example, Examples } from '../GalleryPage';

/**
 * Each name serves as key, title and selection value of a shortcut, so renaming one means changing
 * the selected keys below as well.
 */
const icons = { deposit: Wallet, bots: Bot, earn: PiggyBank, gifts: Gift };

/** Without information about the version, the dialog shows its default text. */
const openUpdateOffer = () =>
  appSheet.push({
    content: <VersionDialog versionInfo={{}} cancelAction={appSheet.dismissAll} />,
  });

export default function Home() {
  const { accent } = useTheme();
  // Starts with two of the four shortcuts, and `onReset` restores the same two. Four shortcuts
  // can't exceed the `maxCount` of 5, so seeing the limit takes more icons.
  const [selectedKeys, setSelectedKeys] = useState(['deposit', 'earn']);
  // The capital in `Icon` matters: JSX would treat a lowercase name as a built-in element. The
  // icons are made during render because they need the theme's colour.
  const items = Object.entries(icons).map(([key, Icon]) => ({
    key,
    title: key,
    icon: <Icon size={28} color={accent} />,
  }));
  return (
    <Examples>
      <Example name="HomeQuickEdit">
        <HomeQuickEdit
          groups={[{ title: 'All', items }]}
          selectedKeys={selectedKeys}
          maxCount={5}
          onChange={setSelectedKeys}
          onReset={() => setSelectedKeys(['deposit', 'earn'])}
        />
      </Example>
      <Example name="Messages">
        <View style={styles.row}>
          <ClearMessageIcon onClearPress={() => {}} />
          <SettingMessageIcon onPress={() => {}} />
        </View>
      </Example>
      <Example name="VersionDialog">
        <VButton text="A newer version" onPress={openUpdateOffer} />
      </Example>
    </Examples>
  );
}

const styles = StyleSheet.create({ row: { flexDirection: 'row', gap: 24 } });
