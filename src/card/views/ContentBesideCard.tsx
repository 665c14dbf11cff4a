import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import type { Card } from '@/card/terms';
import { CardFace } from './CardFace';

/** Content at the top of a page, with a small picture of the card beside it. */
export const ContentBesideCard = ({ card, children }: { card: Card; children: ReactNode }) => (
  <View style={styles.row}>
    <View style={styles.content}>{children}</View>
    <CardFace card={card} width={112} />
  </View>
);

const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center', gap: 16 },
  content: { flex: 1 },
});
