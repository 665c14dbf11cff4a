/*
 * Draws the one indicator that `ProgressHud` keeps in its shared live value, and nothing while
 * that is undefined. Calls such as `ProgressHud.show` replace the value, `useProgress` renders
 * this component again, and the mask decides whether the page below can still be touched or
 * reached by keyboard.
 */
import CircleCheck from 'lucide-react-native/icons/circle-check';
import CircleX from 'lucide-react-native/icons/circle-x';
import Info from 'lucide-react-native/icons/info';
import { useEffect, useRef } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { corner } from '@/base/theme/corner';
import { font } from '@/base/theme/font';
import { LoadingRing } from '@/component/loading/LoadingRing';
import { trapFocus } from '@/platform/page/trapFocus';
import { wholeWindow } from '@/platform/page/wholeWindow';
import { ProgressHUDMaskType, useProgress } from './ProgressHud';

/**
 * Has no entry for `busy`, which gets the turning ring instead. A new kind of result needs an icon
 * here.
 */
const icons = { info: Info, success: CircleCheck, error: CircleX };

/** Shows the progress indicator above everything else. */
export const ProgressHost = () => {
  const st = useStr();
  const currentProgress = useProgress();
  const screen = useRef<View>(null);
  // Stays true when one masked indicator replaces another, so the effect below doesn't run again
  // and the focus trap remains in place.
  const isMasked = currentProgress !== undefined && currentProgress.mask !== ProgressHUDMaskType.None;
  // Prevents keyboard access to the covered page.
  useEffect(() => (isMasked ? trapFocus(screen.current) : undefined), [isMasked]);
  // Must stay below the hooks, as React requires the same hooks in each render, with or without an
  // indicator.
  if (!currentProgress) return null;
  const { kind, status, progress, mask } = currentProgress;
  const Icon = kind === 'busy' ? undefined : icons[kind];
  return (
    <View
      ref={screen}
      style={[styles.screen, mask === ProgressHUDMaskType.Black && styles.dimmed]}
      pointerEvents={mask === ProgressHUDMaskType.None ? 'none' : 'auto'}
    >
      <View
        style={styles.box}
        role={kind === 'busy' ? 'progressbar' : 'status'}
        aria-label={status ?? st('common_loading')}
        aria-valuenow={progress === undefined ? undefined : Math.round(progress * 100)}
      >
        {Icon ? <Icon size={32} color="#ffffff" /> : <LoadingRing size={32} color="#ffffff" />}
        {status !== undefined && <Text style={styles.text}>{status}</Text>}
        {progress !== undefined && <Text style={styles.text}>{Math.round(progress * 100)}%</Text>}
      </View>
    </View>
  );
};

/**
 * `screen` fills the window even without a mask, so `pointerEvents` has to let touches through in
 * that case.
 */
const styles = StyleSheet.create({
  screen: { ...wholeWindow, alignItems: 'center', justifyContent: 'center' },
  dimmed: { backgroundColor: '#00000059' },
  box: {
    backgroundColor: '#292c33',
    borderRadius: corner.card,
    padding: 20,
    minWidth: 88,
    alignItems: 'center',
    gap: 8,
  },
  text: { ...font.label, color: '#ffffff', textAlign: 'center' },
});
