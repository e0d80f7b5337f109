import type { AgoraRecord } from '@/core/records/agoras';
import { ForceLightTheme } from '@/core/theme/theme';
import { useText } from '@/i18n/i18n';
import { AgoraDialog } from './AgoraDialog';
import { fieldsOf, saveAgora } from './saveAgora';

type Props = {
  /** The record of the detail. */
  agora: AgoraRecord;
  visible: boolean;
  onClose: () => void;
};

/** Its administrators change the texts and the privacy of an agora. It is white in both themes. */
export function EditAgora({ agora, visible, onClose }: Props) {
  const text = useText();
  if (!visible) return null;
  const { ago_id } = agora;
  return (
    <ForceLightTheme>
      <AgoraDialog
        title={text('agora:editAgora')}
        confirm={text('createAgora:save')}
        ago_id={ago_id}
        start={fieldsOf(agora)}
        onConfirm={(_, changes) => saveAgora(ago_id, changes)}
        onClose={onClose}
      />
    </ForceLightTheme>
  );
}
