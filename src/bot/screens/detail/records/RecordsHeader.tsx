/*
 * Lays out the card above a list of records: title and optional note on the left, the total on the
 * right, then a grid of figures and whatever the caller adds below. It calculates nothing itself.
 */
import type { ReactNode } from 'react';
import { Text, View } from 'react-native';
import { corner } from '@/base/theme/corner';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { FigureGrid, type GridValue } from '@/component/row/FigureGrid';

interface Props {
  title: string;
  /** Explains what the total includes. */
  note?: string;
  /**
   * An element and not a text, so that callers can pass a coloured profit or a plain "--".
   */
  total: ReactNode;
  /**
   * If undefined or empty, no grid is drawn, which also avoids an extra gap.
   */
  figures?: readonly GridValue[];
  children?: ReactNode;
}

/** Totals of the records below. */
export const RecordsHeader = ({ title, note, total, figures, children }: Props) => {
  const style = useStyle(styles);
  return (
    <View style={style.header}>
      <View style={style.total}>
        <View style={style.texts}>
          <Text style={style.title}>{title}</Text>
          {note !== undefined && <Text style={style.note}>{note}</Text>}
        </View>
        {total}
      </View>
      {figures && figures.length > 0 && <FigureGrid figures={figures} />}
      {children}
    </View>
  );
};

/**
 * `texts` may shrink, so a long title or note wraps instead of pushing the total out of the card.
 */
const styles = createStyles((t) => ({
  header: { gap: 12, margin: 16, padding: 16, borderRadius: corner.card, backgroundColor: t.bgSub },
  total: { flexDirection: 'row', justifyContent: 'space-between', gap: 16 },
  texts: { flexShrink: 1 },
  title: { ...font.body, fontWeight: '600', color: t.accent },
  note: { ...font.label, color: t.secondary },
}));
