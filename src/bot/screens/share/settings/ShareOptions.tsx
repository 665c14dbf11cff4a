/*
 * Offers one link in several ways: copying, three messengers, optionally a QR code, and
 * `shareOrCopy` behind the last tile. Each handler starts from the same complete `uri`; the
 * shortened text in the link row is for display only. Messengers are opened through an address
 * built from the encoded link, while the QR code appears in a sheet whose module is imported when
 * its tile is pressed. Failures of copying and of opening a messenger end in an error toast.
 */
import { setStringAsync } from 'expo-clipboard';
import type { LucideIcon } from 'lucide-react-native';
import Copy from 'lucide-react-native/icons/copy';
import MessageCircle from 'lucide-react-native/icons/message-circle';
import Phone from 'lucide-react-native/icons/phone';
import QrCode from 'lucide-react-native/icons/qr-code';
import Send from 'lucide-react-native/icons/send';
import Share2 from 'lucide-react-native/icons/share-2';
import { Text, View } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { corner } from '@/base/theme/corner';
import { font } from '@/base/theme/font';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { openLazySheet } from '@/component/sheet/openLazySheet';
import { shareOrCopy } from '@/component/toast/shareOrCopy';
import { showErrorToast, toast } from '@/component/toast/toast';
import { openUrl } from '@/platform/otherApps/openUrl';

interface TileProps {
  icon: LucideIcon;
  title: string;
  onPress: () => void;
}

/**
 * `icon` is renamed to `Icon` because JSX takes a lower-case tag for a built-in element, not for a
 * variable.
 */
const Tile = ({ icon: Icon, title, onPress }: TileProps) => {
  const style = useStyle(styles);
  const { accent } = useTheme();
  return (
    <TouchableOpacity role="button" onPress={onPress} style={style.tile}>
      <View style={style.image}>
        <Icon size={24} color={accent} />
      </View>
      <Text numberOfLines={1} style={style.name}>
        {title}
      </Text>
    </TouchableOpacity>
  );
};

/** Messengers that accept a link in the address of their share page. `address` expects it URL-encoded. */
const messengers: readonly { title: string; icon: LucideIcon; address: (link: string) => string }[] = [
  { title: 'LINE', icon: MessageCircle, address: (link) => `https://line.me/R/share?text=${link}` },
  { title: 'Telegram', icon: Send, address: (link) => `https://t.me/share/url?url=${link}` },
  { title: 'WhatsApp', icon: Phone, address: (link) => `https://wa.me/?text=${link}` },
];

interface Props {
  /** The public link. */
  uri: string;
  /** Offers a QR code of the link. */
  qrVisible: boolean;
}

/** Copies a link or opens the apps to share it. */
export const ShareOptions = ({ uri, qrVisible }: Props) => {
  const st = useStr();
  const style = useStyle(styles);
  const { accent } = useTheme();
  // Catches its own errors, so the button can drop the promise with `void` without causing an
  // unhandled rejection.
  const copy = async () => {
    try {
      await setStringAsync(uri);
      // Comes after the `await`, so a rejected clipboard call leads to the error toast alone.
      toast(st('copy_success'));
    } catch (error) {
      showErrorToast(error);
    }
  };
  // `encodeURIComponent` keeps the link in one piece inside the messenger's query: `?` becomes
  // `%3F` and `&` becomes `%26`, so neither can split the parameter. The scheme is cut from the
  // visible text only, and `copy` still uses the full `uri`.
  return (
    <>
      <TouchableOpacity
        role="button"
        aria-label={st('share_settings_copy_link')}
        onPress={() => void copy()}
        style={style.link}
      >
        <Text numberOfLines={1} style={style.address}>
          {uri.replace(/^https?:\/\//, '')}
        </Text>
        <Copy size={20} color={accent} />
      </TouchableOpacity>
      <View style={style.tiles}>
        {messengers.map(({ title, icon, address }) => (
          <Tile
            key={title}
            {...{ title, icon }}
            onPress={() => void openUrl(address(encodeURIComponent(uri))).catch(showErrorToast)}
          />
        ))}
        {qrVisible && (
          <Tile
            icon={QrCode}
            title={st('share_qrcode')}
            onPress={() => openLazySheet(() => import('./ShareQrCode'), { uri })}
          />
        )}
        <Tile icon={Share2} title={st('word_more')} onPress={() => void shareOrCopy(uri)} />
      </View>
    </>
  );
};

/**
 * A name is 66 wide in a tile of 54 and centred, so it extends 6 past each side before
 * `numberOfLines` cuts it.
 */
const styles = createStyles((t) => ({
  link: {
    minHeight: 48,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
    paddingHorizontal: 16,
    borderRadius: corner.card,
    backgroundColor: t.fill,
  },
  address: { flex: 1, ...font.body, color: t.accent },
  tiles: { flexDirection: 'row', flexWrap: 'wrap', justifyContent: 'space-between', gap: 8 },
  tile: { width: 54, alignItems: 'center', gap: 4 },
  image: {
    width: 54,
    height: 54,
    borderWidth: 1,
    borderRadius: corner.control,
    borderColor: t.frame,
    alignItems: 'center',
    justifyContent: 'center',
  },
  name: { width: 66, maxWidth: 66, textAlign: 'center', ...font.label, color: t.secondary },
}));
