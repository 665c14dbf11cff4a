import { StyleSheet } from 'react-native';
import { corner } from '@/base/theme/corner';
import { font } from '@/base/theme/font';
import { packetColors } from '@/rewards/screens/redPackets/components/packetColors';

/** Styles of the dialog in which packets are opened, the same in light and dark mode. */
export const dialogStyles = StyleSheet.create({
  dialog: { maxWidth: 320, borderWidth: 0, backgroundColor: packetColors.fold },
  close: {
    position: 'absolute',
    top: 0,
    end: 0,
    width: 48,
    height: 48,
    alignItems: 'center',
    justifyContent: 'center',
  },
  flapContent: {
    width: '100%',
    alignItems: 'center',
    gap: 12,
    paddingHorizontal: 24,
    paddingTop: 48,
    paddingBottom: 24,
  },
  aboveSeal: { minHeight: 272, paddingBottom: 72 },
  blank: { minHeight: 240, justifyContent: 'center' },
  from: { ...font.body, textAlign: 'center', color: packetColors.white },
  message: { ...font.large, textAlign: 'center', color: packetColors.white },
  title: { ...font.title, fontWeight: '600', textAlign: 'center', color: packetColors.white },
  reason: { ...font.label, textAlign: 'center', color: packetColors.white },
  problem: { ...font.large, textAlign: 'center', color: packetColors.white },
  letter: {
    alignSelf: 'stretch',
    alignItems: 'center',
    marginTop: 4,
    padding: 16,
    borderRadius: corner.card,
    backgroundColor: packetColors.letter,
  },
  receivedLabel: { ...font.label, color: packetColors.quietInk },
  amount: {
    fontWeight: '600',
    color: packetColors.ink,
    fontVariant: ['tabular-nums'],
  },
  coin: { ...font.body, fontWeight: '600', color: packetColors.quietInk },
  seal: {
    width: 96,
    height: 96,
    borderRadius: 48,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: packetColors.seal,
  },
  sealText: { fontSize: 20, fontWeight: '600', color: packetColors.ink },
  foot: { alignItems: 'center', gap: 12, paddingHorizontal: 24, paddingTop: 8, paddingBottom: 24 },
  note: { ...font.body, textAlign: 'center', color: packetColors.white },
  mainAction: {
    alignSelf: 'stretch',
    minHeight: 48,
    alignItems: 'center',
    justifyContent: 'center',
    paddingHorizontal: 16,
    borderRadius: corner.control,
    backgroundColor: packetColors.seal,
  },
  mainText: { ...font.large, fontWeight: '600', textAlign: 'center', color: packetColors.ink },
  secondaryAction: { minHeight: 44, justifyContent: 'center', marginBottom: -12 },
  moreText: { ...font.body, color: packetColors.white },
});
