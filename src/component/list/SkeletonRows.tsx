import { View } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { corner } from '@/base/theme/corner';
import { createStyles, useStyle } from '@/base/theme/styles';
import { useReportLoading } from '@/component/loading/loadingContext';

interface Props {
  count?: number;
  /** Rows start with an icon. */
  hasIcons?: boolean;
  /** The surrounding page already has margins. */
  isInset?: boolean;
  /** Height of the actual rows. If set, there is no space above the first row. */
  rowHeight?: number;
}

/** Skeleton of a list. */
export const SkeletonRows = ({ count = 5, hasIcons = true, isInset = false, rowHeight }: Props) => {
  const st = useStr();
  const style = useStyle(styles);
  // Sheets open only after their content has loaded.
  useReportLoading();
  return (
    <View role="status" aria-label={st('common_loading')} style={!rowHeight && style.list}>
      {Array.from({ length: count }, (_, index) => (
        <View key={index} style={[style.row, { height: rowHeight ?? 64 }, isInset && style.inset]}>
          {hasIcons && <View style={style.icon} />}
          <View style={style.name} />
          <View style={style.value} />
        </View>
      ))}
    </View>
  );
};

const styles = createStyles((t) => ({
  list: { paddingTop: 24 },
  row: { flexDirection: 'row', alignItems: 'center', gap: 12, paddingHorizontal: 16 },
  inset: { paddingHorizontal: 0 },
  icon: { width: 32, height: 32, borderRadius: 16, backgroundColor: t.fill },
  name: { width: 72, height: 16, borderRadius: corner.tag, backgroundColor: t.fill },
  value: { width: 88, height: 16, marginStart: 'auto', borderRadius: corner.tag, backgroundColor: t.fill },
}));
