import { ApprovalPage } from './ApprovalPage';

export function ConfirmPaymentMTN() {
  return (
    <ApprovalPage
      title="profil:MTNMoMoDeposit"
      titleInProgress="profil:MTNMoMoDepositInProgress"
      instruction="profil:pleaseDialThenOptionToValidateDepositMTN"
      code="*133#"
    />
  );
}
