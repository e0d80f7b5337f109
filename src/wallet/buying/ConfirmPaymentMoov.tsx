import { ApprovalPage } from './ApprovalPage';

export function ConfirmPaymentMoov() {
  return (
    <ApprovalPage
      title="profil:MoovDeposit"
      titleInProgress="profil:MoovDepositInProgress"
      instruction="profil:pleaseDialThenOptionToValidateDepositMoov"
      code="*155#"
    />
  );
}
