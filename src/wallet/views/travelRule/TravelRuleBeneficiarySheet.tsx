/*
 * Collects the receiving exchange and the receiver's name for a withdrawal, has them checked, and
 * hands them to the caller. The exchange is picked on a search page in a second sheet, the names
 * are typed here, and both stay in local state until confirmed. `checkBeneficiary` decides: on
 * success, the caller gets the same values that were checked; on failure, another sheet explains
 * the error and the form keeps its input for the next try.
 */
import { useState } from 'react';
import { View } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { ChoiceField } from '@/component/form/ChoiceField';
import { appSheet, openSheet } from '@/component/sheet/appSheet';
import { SheetContentWrap } from '@/component/sheet/SheetContentWrap';
import {
  checkBeneficiary,
  parseTravelRuleError,
  type TravelRuleBeneficiary,
  type TravelRuleExchange,
} from '@/wallet/travelRule/travelRule';
import { isLatinName, NameFields } from './NameFields';
import { TravelRuleSearchExchangePage } from './TravelRuleSearchExchangePage';

/** What the travel rule requires about the receiver of a withdrawal. */
export interface BeneficiaryDetails {
  beneficiary: TravelRuleBeneficiary;
  exchange: TravelRuleExchange;
}

interface Props {
  /** Coin and chain: "USDT_TRC20". */
  code: string;
  address: string;
  /** Earlier input for the same address. */
  initialDetails?: BeneficiaryDetails;
  /** Called once the other exchange has accepted the receiver. Has to close the sheet. */
  onConfirm: (details: BeneficiaryDetails) => void;
  onClose: () => void;
}

/** Explains why the other exchange rejects the transfer. */
const TravelRuleErrorSheet = ({ error, onClose }: { error: unknown; onClose: () => void }) => {
  const st = useStr();
  // Either part can be empty. An empty title is replaced below by the general advice to contact
  // the service.
  const [title, detail] = parseTravelRuleError(error, st);
  return (
    <SheetContentWrap
      title={title || st('travel_rule_contact_service')}
      content={detail}
      confirmButton={st('got_it_title')}
      onConfirm={onClose}
    />
  );
};

/** Asks for exchange and name of a withdrawal's receiver, which the travel rule requires for large amounts. */
export const TravelRuleBeneficiarySheet = ({ code, address, initialDetails, onConfirm, onClose }: Props) => {
  const st = useStr();
  // `initialDetails` only fills the first render. Changing the prop later doesn't alter what the
  // open form shows.
  const [exchange, setExchange] = useState(initialDetails?.exchange);
  const [latinName, setLatinName] = useState(initialDetails?.beneficiary.target_name_en ?? '');
  const [localName, setLocalName] = useState(initialDetails?.beneficiary.target_name_local ?? '');
  const [isBusy, setBusy] = useState(false);
  const choose = () => {
    const close = openSheet(
      <TravelRuleSearchExchangePage
        onChoose={(chosen) => {
          // This runs at a tap, after `openSheet` has returned, so `close` is already set although
          // it is declared by the same statement.
          setExchange(chosen);
          close();
        }}
      />,
      { scrollingHeight: '90%' },
    );
  };
  const confirm = () => {
    // The button is already disabled without an exchange. The check also narrows the type, so that
    // the calls below get a defined `exchange`.
    if (!exchange) return;
    // Trimmed once, so that the checked name and the one passed to `onConfirm` are the same: " Ann
    // " becomes "Ann" in both. The local name is optional and is sent as an empty text if left
    // out.
    const beneficiary = { target_name_en: latinName.trim(), target_name_local: localName.trim() };
    setBusy(true);
    checkBeneficiary({ code, address, beneficiary, exchange }).subscribe({
      // `isBusy` stays true here, so the button keeps loading until the caller closes the sheet.
      next: () => onConfirm({ beneficiary, exchange }),
      error: (error: unknown) => {
        // Releases the button, so that the user can choose another exchange or correct the name
        // and confirm again.
        setBusy(false);
        appSheet.push({
          content: <TravelRuleErrorSheet error={error} onClose={() => appSheet.dismiss()} />,
        });
      },
    });
  };
  return (
    <SheetContentWrap
      title={st('travel_rule_receiver_title')}
      keyboardShouldPersistTaps="handled"
      content={
        <View style={{ gap: 16 }}>
          <ChoiceField label={st('travel_rule_exchange')} value={exchange?.vasp_name} onPress={choose} />
          <NameFields
            text={st('travel_rule_receiver_text')}
            latinOnly={st('travel_rule_latin_only')}
            fields={[
              {
                label: st('travel_rule_receiver_english'),
                value: latinName,
                onChange: setLatinName,
                isLatin: true,
              },
              { label: st('travel_rule_receiver_local'), value: localName, onChange: setLocalName },
            ]}
          />
        </View>
      }
      cancelButton={st('button_cancel')}
      onCancel={onClose}
      confirmButton={st('travel_rule_confirm')}
      confirmDisabled={!exchange || !isLatinName(latinName)}
      onConfirmLoading={isBusy}
      onConfirm={confirm}
    />
  );
};
