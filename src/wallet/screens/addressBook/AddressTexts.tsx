import { Text, View } from 'react-native';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { TagView } from '@/component/text/TagView';
import type { SavedAddress } from '@/wallet/addressBook/addressBook';
import { parseInternalAccountTag } from '@/wallet/addressBook/labels';

type LabeledAddress = Pick<SavedAddress, 'tag' | 'address'>;

/** Name and destination of an entry: for accounts of other users of the exchange, the remark and the UID. */
export const addressTextsOf = ({ tag, address }: LabeledAddress) => {
  const account = parseInternalAccountTag(tag);
  return account
    ? // Without a remark, the tag is "UID" and the number.
      { name: account.remark || tag, destination: account.uid }
    : { name: tag, destination: address };
};

export const AddressTexts = ({ entry }: { entry: SavedAddress }) => {
  const style = useStyle(styles);
  // The name of an internal account without a remark already contains its UID, which isn't repeated below.
  const { name, destination } = addressTextsOf(entry);
  const isInternal = destination !== entry.address;
  return (
    <View style={style.texts}>
      <View style={style.titleLine}>
        <Text numberOfLines={1} style={style.name}>
          {name}
        </Text>
        <TagView>{isInternal ? entry.coinName : `${entry.coinName} · ${entry.protocol}`}</TagView>
      </View>
      {!name.includes(destination) && (
        <Text numberOfLines={1} ellipsizeMode="middle" style={style.destination}>
          {isInternal ? `UID ${destination}` : destination}
        </Text>
      )}
      {entry.memo !== '' && !isInternal && (
        <Text numberOfLines={1} style={style.destination}>
          {entry.memo}
        </Text>
      )}
    </View>
  );
};

const styles = createStyles((t) => ({
  texts: { flexShrink: 1, flexGrow: 1, minWidth: 0, gap: 2 },
  titleLine: { flexDirection: 'row', alignItems: 'center', gap: 8 },
  name: { flexShrink: 1, ...font.large, fontWeight: '600', color: t.accent },
  destination: { ...font.label, color: t.secondary },
}));
