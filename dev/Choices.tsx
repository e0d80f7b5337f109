export function Choices() {
  return null;
}
