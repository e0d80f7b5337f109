import { Dialog } from '../ui/Dialog';
import type { Person } from './person';

type Props = { user: Person; visible?: boolean; setVisible: (visible: boolean) => void };

/** The viewer's badges beside those of another person. */
export function DialogBadgeMatch({ visible = false, setVisible }: Props) {
  return <Dialog open={visible} onClose={() => setVisible(false)} />;
}
