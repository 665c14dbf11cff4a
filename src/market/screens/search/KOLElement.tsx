/*
 * Shows one found expert as a pressable row. It keeps no state and hands the whole expert back on
 * a press, so the caller decides what opens.
 */
import { Text, View } from 'react-native';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import type { FoundExpert } from '@/community/people/experts';
import { cleanName } from '@/community/people/isolatedName';
import { UserAvatar } from '@/community/views/UserAvatar';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';

interface Props {
  kolPublisher: FoundExpert;
  onClick: (expert: FoundExpert) => void;
}

/** Row of an expert ("key opinion leader") in the search results. */
export const KOLElement = ({ kolPublisher, onClick }: Props) => {
  const style = useStyle(styles);
  // An empty introduction gets no text element, as that would still take up a line and the gap,
  // and push the name off centre.
  const { name, introduction } = kolPublisher;
  return (
    <TouchableOpacity onPress={() => onClick(kolPublisher)} style={style.row}>
      <UserAvatar person={kolPublisher} size={36} />
      <View style={style.texts}>
        <Text numberOfLines={1} style={style.name}>
          {cleanName(name)}
        </Text>
        {introduction !== '' && (
          <Text numberOfLines={1} style={style.introduction}>
            {introduction}
          </Text>
        )}
      </View>
    </TouchableOpacity>
  );
};

/**
 * `flex: 1` bounds the texts to the width left beside the avatar, which lets long ones be cut off
 * after one line.
 */
const styles = createStyles((t) => ({
  row: { minHeight: 60, flexDirection: 'row', alignItems: 'center', gap: 12, paddingHorizontal: 16 },
  texts: { flex: 1, gap: 2 },
  name: { ...font.body, fontWeight: '600', color: t.accent },
  introduction: { ...font.label, color: t.secondary },
}));
