import { useTheme } from '../../theme/theme';
import { Icon } from '../Icon';

export function CategoryIcon() {
  const { quiet } = useTheme();
  return <Icon name="tag" size={16} color={quiet} />;
}
