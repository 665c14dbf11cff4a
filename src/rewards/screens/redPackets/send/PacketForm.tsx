import ChevronDown from 'lucide-react-native/icons/chevron-down';
import ChevronUp from 'lucide-react-native/icons/chevron-up';
import CircleX from 'lucide-react-native/icons/circle-x';
import { useState } from 'react';
import { Text } from 'react-native';
import { isVerifiedOrExempt } from '@/account/kyc/kycRules';
import { useKycData } from '@/account/kyc/kycSlice';
import { useNum } from '@/base/texts/numbers';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { useBusy } from '@/change/busy';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { VButton, VButtonType } from '@/component/button/VButton';
import { FormField } from '@/component/form/FormField';
import { readNumber } from '@/component/form/number/parseNumberInput';
import { DraftScope } from '@/component/form/useFieldDraft';
import { FormScroll } from '@/component/page/FormScroll';
import { PageFooter } from '@/component/page/PageFooter';
import { ChoicePills } from '@/component/tabs/ChoicePills';
import { requestLevelOne } from '@/rewards/redPackets/levelOne';
import { packetKinds } from '@/rewards/redPackets/packetForm';
import { RedPacketType } from '@/rewards/redPackets/packets';
import type { SendableCoin } from '@/rewards/redPackets/sendable';
import { transferPacketParamsToRequestParams as toPacketRequest } from '@/rewards/redPackets/sendPacket';
import { AmountField } from '@/wallet/views/AmountField';
import { BalancesNotice } from '@/wallet/views/BalancesNotice';
import { UnansweredNotice } from '@/wallet/views/UnansweredNotice';
import { useAmountFormatters } from '@/wallet/worth/accountCurrency';
import { PacketCoinChoice } from './PacketCoinChoice';
import { PacketPreview } from './PacketPreview';
import { ShareCodeInput } from './ShareCodeInput';
import { openSentPackets, packetLockKey, submitPacket } from './submitPacket';
import { usePacketForm } from './usePacketForm';

const kinds = [RedPacketType.Random, RedPacketType.Certain];

/**
 * Form for sending a red packet: money that the recipients share, in equal or random parts. `rows`: the coins that the user can
 * send.
 */
export const PacketForm = ({ rows }: { rows: readonly SendableCoin[] }) => {
  const st = useStr();
  const num = useNum();
  const style = useStyle(styles);
  const theme = useTheme();
  const form = usePacketForm(rows);
  // `fields` are the typed texts, `params` the values parsed from them. `value` is the packet's value in USD.
  const { fields, params, total, value, available, maxMoney, problems, kind, updateFields } = form;
  const [areOptionsOpen, setOptionsOpen] = useState(false);
  const [hasSubmitted, setSubmitted] = useState(false);
  const isBusy = useBusy(packetLockKey);
  const kycData = useKycData();
  const { balanceText } = useAmountFormatters();
  const { coin } = fields;

  const submit = async () => {
    setSubmitted(true);
    if (problems.days) setOptionsOpen(true);
    if (!total || problems.count || problems.money || problems.days) return;
    // If the level isn't loaded yet, and for exempt users, the server checks it.
    if (kycData && !isVerifiedOrExempt(kycData)) {
      requestLevelOne();
      return;
    }
    const request = toPacketRequest(params, st);
    const { status } = await submitPacket(request, { value });
    // Keeps the form after a rejection. Otherwise clears it, so that a second tap can't send the same packet again.
    if (status !== 'accepted' && status !== 'unknown') return;
    form.clear();
    setSubmitted(false);
  };

  const Arrow = areOptionsOpen ? ChevronUp : ChevronDown;
  return (
    <>
      <FormScroll contentContainerStyle={style.content}>
        <UnansweredNotice lockKey={packetLockKey} history={openSentPackets} />
        <PacketPreview
          total={total}
          coin={coin}
          // Despite its name, `params.amount` is the number of shares.
          count={problems.count ? '' : params.amount}
          wishing={fields.wishing}
        />
        <ChoicePills
          choices={kinds.map((key) => ({ key, title: st(packetKinds[key].title) }))}
          chosen={fields.type}
          onChoose={form.chooseKind}
          style={style.kinds}
        />
        <FormField
          label={st('red_packet_count')}
          value={fields.count}
          onChange={(text) => updateFields({ count: readNumber(text).text })}
          inputMode="numeric"
          // Shown after an attempt to send, or after the user has left the field (`problem`).
          error={hasSubmitted ? problems.count : undefined}
          problem={problems.count}
        />
        {/* After a reload, restores the typed amount only for the same coin. */}
        <DraftScope value={coin}>
          <AmountField
            label={st(kind.label)}
            value={fields.money}
            onChange={(money) => updateFields({ money })}
            coin={
              <PacketCoinChoice
                rows={rows}
                coin={coin}
                // The typed amount was meant for the previous coin, and must not return if the user changes the kind of the packet.
                onChoose={(newCoin) => updateFields({ coin: newCoin, money: '', lastConversion: undefined })}
              />
            }
            maxAmount={maxMoney}
            // No error while sending: the packet may already have reduced the balance, which then seems too low for it.
            problem={fields.money && !isBusy ? problems.money : undefined}
            missing={hasSubmitted ? st('red_packet_amount_missing') : undefined}
            hint={st('red_packet_available', { amount: balanceText(available, coin, coin) })}
          />
        </DraftScope>
        <FormField
          label={st('red_packet_wishing')}
          value={fields.wishing}
          onChange={(wishing) => updateFields({ wishing })}
          autoCapitalize="sentences"
          maxLength={60}
          button={
            fields.wishing !== '' && (
              <TouchableOpacity
                aria-label={st('input_clear')}
                onPress={() => updateFields({ wishing: '' })}
                style={style.clear}
              >
                <CircleX size={16} color={theme.secondary} />
              </TouchableOpacity>
            )
          }
        />
        <TouchableOpacity
          aria-expanded={areOptionsOpen}
          onPress={() => setOptionsOpen(!areOptionsOpen)}
          style={style.more}
        >
          <Text style={style.moreText}>{st('red_packet_more')}</Text>
          <Arrow size={16} color={theme.secondary} />
        </TouchableOpacity>
        {areOptionsOpen && (
          <>
            <FormField
              label={st('red_packet_period_days')}
              value={fields.days}
              onChange={(text) => updateFields({ days: text.replaceAll(/\D/g, '') })}
              inputMode="numeric"
              error={problems.days}
              hint={st('red_packet_period_hint')}
            />
            <ShareCodeInput
              code={fields.invitationCode}
              onChange={(invitationCode) => updateFields({ invitationCode })}
            />
          </>
        )}
      </FormScroll>
      <PageFooter>
        <BalancesNotice isKnown style={{ marginBottom: 12 }} />
        <VButton
          type={VButtonType.primary}
          text={
            total && !problems.money
              ? st('red_packet_send_amount', { amount: num(total, { coin }) })
              : st('red_packet_send_title')
          }
          loading={isBusy}
          onPress={() => void submit()}
        />
      </PageFooter>
    </>
  );
};

const styles = createStyles((t) => ({
  content: { gap: 16, paddingHorizontal: 16, paddingTop: 8, paddingBottom: 24 },
  kinds: { marginHorizontal: -16 },
  clear: { width: 44, height: 44, alignItems: 'center', justifyContent: 'center' },
  more: { minHeight: 44, flexDirection: 'row', alignItems: 'center', gap: 4, alignSelf: 'flex-start' },
  moreText: { ...font.body, color: t.secondary },
}));
