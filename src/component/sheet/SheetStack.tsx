import { useEffect } from 'react';
import { StyleSheet } from 'react-native';
import { GestureHandlerRootView } from 'react-native-gesture-handler';
import { onBackButton } from '@/platform/backButton';
import { goBackInSheet, sheetClosed, useSheets } from './appSheet';
import { SheetView } from './SheetView';

export default function SheetStack() {
  const sheets = useSheets();
  useEffect(() => onBackButton(goBackInSheet), []);
  return (
    <GestureHandlerRootView style={StyleSheet.absoluteFill} pointerEvents="box-none">
      {sheets.map(({ id, content, ...sheet }) => (
        <SheetView key={id} {...sheet} onClosed={() => sheetClosed(id)}>
          {content}
        </SheetView>
      ))}
    </GestureHandlerRootView>
  );
}
