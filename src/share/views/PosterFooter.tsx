import { View } from 'react-native';
import { useAccountInfo } from '@/account/state/accountHooks';
import { isVip } from '@/account/vip/levels';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { GradientFill } from '@/component/drawing/GradientFill';
import { posterPadding } from '@/share/layouts';
import { useReferralLink } from '@/share/links';
import type { PosterData } from '@/share/poster';
import { FixedSizeText } from './FixedSizeText';
import { ShareQR } from './ShareQR';

/** QR code of a poster with its caption, by default the user's invitation. Has a golden background for VIP users. */
export const PosterFooter = ({ main, link, scanText, code }: PosterData) => {
  const st = useStr();
  const style = useStyle(styles);
  const account = useAccountInfo();
  const isVipUser = isVip(account);
  const invitation = useReferralLink();
  // Posters set `scanText` if their QR code leads to something other than the exchange. The user's code is then left out.
  const defaultCode = scanText === undefined ? account.referralCode : undefined;
  const displayedCode = code ?? defaultCode;
  // The main figure of invitation posters is the code itself.
  const isCodeRepeated = displayedCode === main?.value;
  return (
    <View style={[style.footer, isVipUser && style.memberBand]}>
      {isVipUser && <GradientFill colors={['#FEE3C2', '#FEAE6D']} end={[1, 1]} />}
      <View style={style.texts}>
        <FixedSizeText numberOfLines={2} style={[style.scanText, isVipUser && style.member]}>
          {scanText ?? st('share_scan')}
        </FixedSizeText>
        {displayedCode !== undefined && !isCodeRepeated && (
          <FixedSizeText numberOfLines={2} style={[style.code, isVipUser && style.member]}>
            {st('bot_share_code', { code: displayedCode })}
          </FixedSizeText>
        )}
      </View>
      <ShareQR size={72} qrUrl={link ?? invitation} />
    </View>
  );
};

const styles = createStyles((t) => ({
  footer: { flexDirection: 'row', alignItems: 'center', gap: 12 },
  // Reaches the edges of the poster.
  memberBand: {
    marginHorizontal: -posterPadding,
    marginBottom: -posterPadding,
    paddingHorizontal: posterPadding,
    paddingVertical: 12,
  },
  // Text on gold, the same in light and dark mode.
  member: { color: '#6B2C00' },
  texts: { flex: 1, gap: 4 },
  scanText: { ...font.body, fontWeight: '600', color: t.accent },
  code: { ...font.label, color: t.secondary },
}));
