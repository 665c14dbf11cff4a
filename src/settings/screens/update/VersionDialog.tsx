/*
 * Shows the release notes of a version file's entry for this build, with buttons to update or
 * postpone. The entry's `isForce` controls both ways out: it removes the "later" button and keeps
 * the dialog open after the update button is pressed.
 */
import Rocket from 'lucide-react-native/icons/rocket';
import { Text, View } from 'react-native';
import { useLocale, useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { ButtonRow } from '@/component/button/ButtonRow';
import { SheetScrollView } from '@/component/sheet/SheetScrollView';
import { toastError } from '@/component/toast/toast';
import { Constants } from '@/platform/build/constants';
import { openUpdate } from '@/settings/version/openUpdate';
import {
  type AppVersion,
  getAppVersionInfo,
  nameOfVersion,
  type VersionFile,
} from '@/settings/version/versionFile';

/** Keys of release notes that differ from the locale. */
const noteKeys: Record<string, string[]> = {
  'zh-CN': ['zh_cn', 'zh_hans'],
  'zh-TW': ['zh_tw', 'zh_hant'],
  ja: ['jp'],
};

/**
 * Tries the keys in order and takes the first note that isn't empty. For "zh-TW" these are
 * "zh_tw", "zh_hant" and "en"; a locale without an entry in `noteKeys`, such as "de", is itself
 * the key, followed by "en". Without any match the notes are empty.
 */
const notesOf = ({ content = {} }: AppVersion, locale: string): string =>
  [...(noteKeys[locale] ?? [locale]), 'en'].map((name) => content[name]).find(Boolean) ?? '';

interface Props {
  versionInfo: VersionFile;
  /** Closes the dialog. */
  cancelAction: () => void;
}

/** Offers a newer version. Mandatory updates can't be postponed. */
export default function VersionDialog({ versionInfo, cancelAction }: Props) {
  const st = useStr();
  const style = useStyle(styles);
  const { velkor } = useTheme();
  // If the file has no entry for this build, the empty object gives an empty name and notes, and
  // the dialog can be postponed.
  const version = getAppVersionInfo(versionInfo) ?? {};
  const notes = notesOf(version, useLocale());
  // Closes without waiting for the address to open, so an error toast can appear after the dialog
  // is gone.
  const update = () => {
    openUpdate(version).catch(toastError);
    if (!version.isForce) cancelAction();
  };
  return (
    <View style={style.sheet}>
      <View style={style.logo}>
        <Rocket size={40} strokeWidth={1.5} color={velkor} />
      </View>
      <Text role="heading" style={style.title}>
        {st('update_title', { version: nameOfVersion(version) })}
      </Text>
      <SheetScrollView style={style.notes}>
        <Text style={style.text}>{notes}</Text>
      </SheetScrollView>
      <ButtonRow
        actions={[
          ...(version.isForce ? [] : [{ text: st('word_later'), onPress: cancelAction }]),
          { text: st('update_now'), onPress: update },
        ]}
        style={style.buttons}
      />
    </View>
  );
}

/**
 * The notes take the height that the other parts leave and scroll inside it, which keeps the
 * buttons in view. The logo's radius is half its side, 44 of 88, for a circle.
 */
const styles = createStyles((t) => ({
  sheet: { flex: 1, paddingHorizontal: 24, paddingBottom: Constants.bottomOffset },
  logo: {
    width: 88,
    height: 88,
    borderRadius: 44,
    alignSelf: 'center',
    alignItems: 'center',
    justifyContent: 'center',
    marginTop: 16,
    backgroundColor: t.primaryL1,
  },
  title: {
    marginVertical: 16,
    ...font.title,
    fontWeight: '600',
    textAlign: 'center',
    color: t.accent,
  },
  notes: { flex: 1 },
  text: { ...font.body, color: t.secondary },
  buttons: { paddingTop: 12 },
}));
