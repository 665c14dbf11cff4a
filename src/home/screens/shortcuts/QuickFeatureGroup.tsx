/*
 * Lays out a titled group of shortcuts in rows and leaves the drawing of each one to the
 * `children` function. The page with all shortcuts and the editor can thus use different badges
 * and actions in the same layout.
 */
import type { ReactNode } from 'react';
import { Text, View } from 'react-native';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';

/** A `Shortcut` as it is displayed, with its text and icon. */
export interface QuickFeature {
  key: string;
  title: string;
  icon: ReactNode;
  badge?: ReactNode;
  action?: () => void;
  hidden?: boolean;
}

/**
 * The editor's sortable grid uses this number too, so both change together.
 */
export const columns = 3;

interface Props {
  title: string;
  items: readonly QuickFeature[];
  children: (item: QuickFeature) => ReactNode;
}

/** A titled group of shortcuts. */
export const QuickFeatureGroup = ({ title, items, children }: Props) => {
  const style = useStyle(styles);
  const visibleItems = items.filter(({ hidden }) => !hidden);
  // A group can lose all its items, for example if they were already listed in earlier groups. Its
  // heading would then stand alone.
  if (!visibleItems.length) return null;
  return (
    <View style={style.group}>
      <Text role="heading" style={style.title}>
        {title}
      </Text>
      <View style={style.row}>
        {visibleItems.map((item) => (
          <View key={item.key} style={style.cell}>
            {children(item)}
          </View>
        ))}
      </View>
    </View>
  );
};

const styles = createStyles((t) => ({
  group: { paddingHorizontal: 16, paddingTop: 24 },
  title: { ...font.body, fontWeight: '600', color: t.accent, marginBottom: 12 },
  row: { flexDirection: 'row', flexWrap: 'wrap', rowGap: 16 },
  cell: { width: `${100 / columns}%` },
}));
