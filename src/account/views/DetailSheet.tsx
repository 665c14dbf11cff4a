import type { ReactNode } from 'react';
import { Text, View } from 'react-native';
import { createStyles, useStyle } from '@/base/theme/styles';
import { VButton, VButtonType } from '@/component/button/VButton';
import { SheetScrollView } from '@/component/sheet/SheetScrollView';
import { Constants } from '@/platform/constants';
import { Card, CardItem } from '@/component/view/Card';

interface Action {
  text: string;
  onPress: () => void;
}

interface Props {
  /** What it is about: a name, which names the sheet, and what stands beside it. */
  head: ReactNode;
  /** What is known of it. A row without a value is left out. */
  rows: readonly (readonly [label: string, value: string | undefined])[];
  note?: string;
  /** A second way beside the main one. */
  other: Action;
  main: Action;
}

/** All that is known of one thing of the account, and what can be done with it. */
export const DetailSheet = ({ head, rows, note, other, main }: Props) => {
  const style = useStyle(styles);
  return (
    <View style={style.sheet}>
      <SheetScrollView style={style.scroll} contentContainerStyle={style.content}>
        <View style={style.head}>{head}</View>
        <Card style={style.card}>
          {rows.map(
            ([label, value]) =>
              value !== undefined && <CardItem key={label} title={label} subTitle={value} />,
          )}
        </Card>
        {note !== undefined && <Text style={style.note}>{note}</Text>}
      </SheetScrollView>
      <View style={style.buttons}>
        <VButton text={other.text} onPress={other.onPress} style={style.button} />
        <VButton type={VButtonType.primary} text={main.text} onPress={main.onPress} style={style.button} />
      </View>
    </View>
  );
};

const styles = createStyles((t) => ({
  sheet: { flex: 1, gap: 12, paddingBottom: Constants.bottomOffset, backgroundColor: t.card },
  scroll: { flex: 1 },
  content: { gap: 16, paddingHorizontal: 16, paddingTop: 8 },
  head: { minHeight: 44, flexDirection: 'row', alignItems: 'center', gap: 12 },
  card: { backgroundColor: t.fill },
  note: { fontSize: 14, lineHeight: 20, color: t.secondary },
  buttons: { flexDirection: 'row', gap: 12, paddingHorizontal: 16 },
  button: { flex: 1 },
}));
