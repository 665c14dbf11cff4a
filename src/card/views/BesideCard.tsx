import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import type { Card } from '@/card/terms';
import { CardFace } from './CardFace';

/** What a page begins with, and the card that it is about. */
export const BesideCard = ({ card, children }: { card: Card; children: ReactNode }) => (
  <View style={own.row}>
    <View style={own.words}>{children}</View>
    <CardFace card={card} width={112} />
  </View>
);

const own = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center', gap: 16 },
  words: { flex: 1 },
});
