// The merchant's money accounts, what moves between them, and the papers that open them.
import './accounts/routes';
import './flows/routes';
import './onboarding/routes';
import './settlements/routes';
