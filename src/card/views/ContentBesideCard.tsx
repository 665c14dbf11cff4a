import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import type { Card } from '@/card/terms';
import { CardFace } from './CardFace';

/** Content at the top of a page, with a small picture of the card beside it. */
export const ContentBesideCard = ({ card, children }: { card: Card; children: ReactNode }) => (
  <View style={own.row}>
    <View style={own.words}>{children}</View>
    <CardFace card={card} width={112} />
  </View>
);

const own = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center', gap: 16 },
  words: { flex: 1 },
});
