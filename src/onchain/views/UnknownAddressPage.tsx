import type { ComponentProps } from 'react';
import { useStr } from '@/base/texts/translate';
import { EmptyComponent } from '@/component/loading/EmptyComponent';
import { Page } from '@/component/page/Page';
import { backToDiscover } from '@/onchain/backTo';

interface Props {
  title?: string;
  /** By default, a text about tokens. */
  text?: string;
  drawing?: ComponentProps<typeof EmptyComponent>['drawing'];
}

/** Shown for links without a valid address, and after a reload that has lost it. */
export const UnknownAddressPage = ({ title = '', text, drawing = 'sheet' }: Props) => {
  const st = useStr();
  return (
    <Page title={title}>
      <EmptyComponent
        drawing={drawing}
        text={text ?? st('onchain_token_no_address')}
        buttonText={st('onchain_tab_discover')}
        onPress={backToDiscover}
        style={{ paddingTop: 96, paddingHorizontal: 16 }}
      />
    </Page>
  );
};
