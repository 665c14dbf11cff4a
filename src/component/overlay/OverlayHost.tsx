import { StyleSheet, View } from 'react-native';
import { $st } from '@/base/texts/translate';
import { ErrorBoundary } from '@/component/loading/ErrorBoundary';
import { toast } from '@/component/toast/toast';
import { removeOverlay, useOverlays } from './overlays';

/** Shows overlays above everything else, the latest in front. One that fails to render is removed, and its opener notified. */
export const OverlayHost = () =>
  useOverlays().map(({ id, element, onFailure }) => (
    <ErrorBoundary
      key={id}
      name="overlay"
      onFailure={() => {
        removeOverlay(id);
        toast($st('view_failed'));
        onFailure?.();
      }}
    >
      <View pointerEvents="box-none" style={StyleSheet.absoluteFill}>
        {element}
      </View>
    </ErrorBoundary>
  ));
