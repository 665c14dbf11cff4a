import { Text, View } from 'react-native';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { TagView } from '@/component/text/TagView';
import type { SavedAddress } from '@/wallet/addressBook/addressBook';
import { parseInternalAccountTag } from '@/wallet/addressBook/labels';

type Named = Pick<SavedAddress, 'tag' | 'address'>;

/** Name and destination of an entry. For internal accounts, the user's remark and the UID. */
export const addressTextsOf = ({ tag, address }: Named) => {
  const account = parseInternalAccountTag(tag);
  return account ? { name: account.remark || tag, place: account.uid } : { name: tag, place: address };
};

export const AddressTexts = ({ entry }: { entry: SavedAddress }) => {
  const style = useStyle(styles);
  const { name, place } = addressTextsOf(entry);
  const isInternal = place !== entry.address;
  return (
    <View style={style.texts}>
      <View style={style.first}>
        <Text numberOfLines={1} style={style.name}>
          {name}
        </Text>
        <TagView>{isInternal ? entry.coinName : `${entry.coinName} · ${entry.protocol}`}</TagView>
      </View>
      {!name.includes(place) && (
        <Text numberOfLines={1} ellipsizeMode="middle" style={style.place}>
          {isInternal ? `UID ${place}` : place}
        </Text>
      )}
      {entry.memo !== '' && !isInternal && (
        <Text numberOfLines={1} style={style.place}>
          {entry.memo}
        </Text>
      )}
    </View>
  );
};

const styles = createStyles((t) => ({
  texts: { flexShrink: 1, flexGrow: 1, minWidth: 0, gap: 2 },
  first: { flexDirection: 'row', alignItems: 'center', gap: 8 },
  name: { flexShrink: 1, ...font.large, fontWeight: '600', color: t.accent },
  place: { ...font.label, color: t.secondary },
}));
