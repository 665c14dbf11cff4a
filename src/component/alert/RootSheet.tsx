/*
 * Shows a content component in a `SheetView` and lets that content start the closing. `onDismiss`
 * only raises a flag for the sheet view, which also receives the owner's `onClosed`.
 */
import { type ComponentType, useState } from 'react';
import type { SheetOptions, SnapPoint } from '../sheet/appSheet';
import { SheetView } from '../sheet/SheetView';

interface Props {
  ContentFC: ComponentType<{ onDismiss: () => void }>;
  snapPoints: SnapPoint[];
  options: SheetOptions;
  onClosed: () => void;
}

/** A sheet above everything, that no stack of sheets knows of. */
export default function RootSheet({ ContentFC, snapPoints, options, onClosed }: Props) {
  // Goes from false to true and never back, so a second `onDismiss` changes nothing.
  const [isClosing, setClosing] = useState(false);
  return (
    <SheetView snapPoints={snapPoints} options={options} isClosing={isClosing} onClosed={onClosed}>
      <ContentFC onDismiss={() => setClosing(true)} />
    </SheetView>
  );
}
