/*
 * Lays out a sheet of labelled rows in a card, with an optional note below and two buttons at the
 * bottom. It keeps no state: the caller supplies every text and both handlers, and closing the
 * sheet is left to those handlers too.
 */
import type { ReactNode } from 'react';
import { Text, View } from 'react-native';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { Card, CardItem } from '@/component/layout/Card';
import { SheetFrame } from '@/component/sheet/SheetFrame';

/**
 * The text of a button and what pressing it does.
 */
interface Action {
  text: string;
  onPress: () => void;
}

interface Props {
  /** Title of the sheet, with an icon or button. */
  header: ReactNode;
  /** Rows without a value are hidden. */
  rows: readonly (readonly [label: string, value: string | undefined])[];
  /**
   * Left out only when undefined, as with the rows, so an empty string still takes up its place
   * and the gap of 16.
   */
  note?: string;
  /** Secondary action. */
  other: Action;
  main: Action;
}

/** Details of a passkey or a signed-in device, with two actions. */
export const DetailSheet = ({ header, rows, note, other, main }: Props) => {
  const style = useStyle(styles);
  return (
    <SheetFrame title={<View style={style.titleRow}>{header}</View>} actions={[other, main]}>
      <View style={style.content}>
        <Card style={style.card}>
          {rows.map(
            ([label, value]) =>
              value !== undefined && <CardItem key={label} title={label} subTitle={value} />,
          )}
        </Card>
        {note !== undefined && <Text style={style.note}>{note}</Text>}
      </View>
    </SheetFrame>
  );
};

/**
 * The title row has no top padding and is at least 44 high, so a header without a button is as
 * tall as one with a small button.
 */
const styles = createStyles((t) => ({
  content: { gap: 16 },
  titleRow: {
    minHeight: 44,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
    padding: 16,
    paddingTop: 0,
  },
  card: { backgroundColor: t.fill },
  note: { ...font.body, color: t.secondary },
}));
